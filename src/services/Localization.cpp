#include "services/Localization.h"

#include <array>

#include "engine/Files.h"
#include "engine/Log.h"
#include "services/GameConstants.h"
#include "services/SaveValue.h"

namespace ravel {

Localization::Localization(Log& log, Fonts& fonts, std::string dataFolder)
    : log_(log), fonts_(fonts), folder_(std::move(dataFolder)) {}

const Localization::Table& Localization::table(const std::string& language) {
    const auto [entry, isNew] = tables_.try_emplace(language);
    if (!isNew) return entry->second;
    const std::string path = folder_ + "/texts/" + language + ".json";
    try {
        Json::parse(readFile(path).value_or("")).get_to(entry->second);
    } catch (const Json::exception& problem) {
        log_.error("The texts " + path + " can't be read: " + problem.what());
    }
    return entry->second;
}

std::string Localization::getText(std::string_view key) {
    for (const std::string& language : {language_, std::string("en")}) {
        const Table& texts = table(language);
        if (const auto found = texts.find(key); found != texts.end()) return found->second;
    }
    return std::string(key);
}

std::string Localization::getName(std::string_view id, std::string_view category) {
    return getText(std::string(category) + "." + std::string(id) + ".name");
}

Font& Localization::getFont(Face face) {
    constexpr std::array FILES{"Title.ttf", "Body.ttf", "Counter.ttf", "Label.ttf"};
    return fonts_.get(FILES[static_cast<std::size_t>(face) - 1]);
}

TextStyle Localization::light(float size, Face face) {
    return {.font = &getFont(face), .size = size, .color = FONT_COLOR1, .outline = INK_COLOR};
}

TextStyle Localization::brown(float size, Face face) {
    return {.font = &getFont(face), .size = size, .color = FONT_COLOR2};
}

}  // namespace ravel
