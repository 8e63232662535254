/*
 * Looks up the game's texts and the letters to draw them with. Lookups by key go through find(),
 * which asks the table of the current language and then the English one; table() reads a
 * language's file when it is first needed, lays the added folder's texts over it and caches the
 * result. The language follows the device's locale until a save or setLanguage() replaces it, and
 * it decides the tables, the fonts and the letter sizes.
 */
#include "services/Localization.h"

#include "engine/Files.h"
#include "engine/Log.h"
#include "services/constants/Colors.h"
#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"

namespace ravel {
namespace {

constexpr std::string_view ENGLISH = "en";

// Throws for an unknown code, which is why setLanguage() lets in only codes from LANGUAGES.
const Language& languageByCode(std::string_view code) {
    const auto* found = std::ranges::find(LANGUAGES, code, &Language::code);
    if (found == LANGUAGES.end()) throw std::invalid_argument("no language " + std::string(code));
    return *found;
}

// Faces count from 1 and arrays from 0, so the first face gives 0.
std::size_t indexOf(Face face) { return static_cast<std::size_t>(face) - 1; }

/// Returns the code of the language in which a new game starts on a device with this locale.
/// `locale` may also be a language's name. Languages that aren't mentioned here can only be chosen
/// by the player.
std::string_view codeOfLocale(std::string_view locale) {
    const auto isOneOf = [locale](std::initializer_list<std::string_view> names) {
        return std::ranges::count(names, locale) > 0;
    };
    if (isOneOf({"Русский", "русский", "ru", "Белорусский", "белорусский", "be", "by"}))
        return "ru";
    if (isOneOf({"Українська", "українська", "uk"})) return "uk";
    if (isOneOf({"Deutsch", "deutsch", "de"})) return "de";
    if (isOneOf({"Indonesia", "indonesia", "id", "in"})) return "id";
    return ENGLISH;
}

const std::string* findIn(const Localization::Table& table, std::string_view key) {
    const auto found = table.find(key);
    return found == table.end() ? nullptr : &found->second;
}

// The category leads in the key, though the id leads among the parameters: "orc", "unit" and
// "name" give "unit.orc.name".
std::string keyOf(std::string_view id, std::string_view category, std::string_view field) {
    return std::string(category).append(".").append(id).append(".").append(field);
}

float rounded(double size) { return static_cast<float>(roundHalfUp(size)); }

}  // namespace

Localization::Localization(Log& log, Fonts& fonts, LoadSave& saves, std::string dataFolder,
                           std::string_view locale)
    : log_(log), fonts_(fonts), folder_(std::move(dataFolder)), language_(codeOfLocale(locale)) {
    saves.addSection({
        .write = [this](Json& record) { record["language"] = language_; },
        .read = [this](const Json& record) { setLanguage(valueOr(record, "language", language_)); },
        .newGame = [] {},  // a new game keeps the language
    });
}

void Localization::setLanguage(std::string_view language) {
    // An unknown code, such as one from a save, leaves the current language in place.
    if (std::ranges::count(LANGUAGES, language, &Language::code) > 0) language_ = language;
}

// ---- texts

const Localization::Table& Localization::table(std::string_view language) {
    if (const auto cached = tables_.find(language); cached != tables_.end()) return cached->second;
    // The entry is made before the file is read, so after a failure it stays in the cache too, and
    // the file isn't tried again until reload().
    Table& texts = tables_[std::string(language)];
    const std::string fileName = "/texts/" + std::string(language) + ".json";
    try {
        // A missing file reads as empty text, which fails to parse, so it is reported just like a
        // broken one.
        Json::parse(readFile(folder_ + fileName).value_or("")).get_to(texts);
    } catch (const Json::exception& problem) {
        log_.error("ERROR! No table " + folder_ + fileName + ": " + problem.what());
    }

    if (addedFolder_.empty()) return texts;
    const std::optional<std::string> addedFile = readFile(addedFolder_ + fileName);
    if (!addedFile) return texts;
    try {
        // Parsed into a table of its own, so that a broken added file leaves the texts read above
        // whole.
        Table merged = Json::parse(*addedFile).get<Table>();
        merged.merge(texts);  // only adds the keys that are missing
        texts = std::move(merged);
    } catch (const Json::exception& problem) {
        log_.warning(addedFolder_ + fileName + " is left out: " + problem.what());
    }
    return texts;
}

void Localization::reload(std::string addedFolder) {
    addedFolder_ = std::move(addedFolder);
    // The next lookup reads the files again. Pointers that find() returned earlier must not be
    // used after this.
    tables_.clear();
}

const std::string* Localization::find(std::string_view key) {
    const std::string* text = findIn(table(language_), key);
    return text ? text : findIn(table(ENGLISH), key);
}

std::string Localization::getText(std::string_view key) {
    const std::string* text = find(key);
    return text ? *text : std::string(key);
}

std::string Localization::getText(std::string_view key, std::vector<TextValue> values) {
    // Numbers get their local point before they are put in, so that points in the sentence itself
    // stay as they are.
    for (TextValue& value : values) {
        if (value.isNumber) value.text = withLocalPoint(std::move(value.text));
    }
    return replace(getText(key), values);
}

std::string Localization::getNumber(double number) { return withLocalPoint(numberText(number)); }

std::string Localization::withLocalPoint(std::string number) {
    const std::size_t point = number.find('.');
    // With a comma as the local point "2.5" becomes "2,5"; a number without a point stays as it
    // is.
    if (point != number.npos) number.replace(point, 1, getText("decimal_point"));
    return number;
}

// Serves texts that bring their own translations, keyed by language code. English stands in for a
// missing one, and the result is empty if that is missing too.
std::string Localization::get(const Table& translations) const {
    const std::string* text = findIn(translations, language_);
    if (!text) text = findIn(translations, ENGLISH);
    return text ? *text : "";
}

std::string Localization::getName(std::string_view id, std::string_view category) {
    const std::string* name = find(keyOf(id, category, "name"));
    return name ? *name : "No NAME: " + std::string(id);
}

std::string Localization::getDescription(std::string_view id, std::string_view category) {
    const std::string* description = find(keyOf(id, category, "description"));
    // An empty description counts as missing and gets the placeholder. The log is warned only if
    // the name is missing as well.
    if (description && !description->empty()) return *description;
    const bool hasName = has(keyOf(id, category, "name"));
    if (!hasName) log_.warning("no text name = " + std::string(id));

    std::string placeholder = std::string(id) + ":";
    for (int i = 0; i < 9; ++i) placeholder += "No TEXT ";
    return placeholder;
}

int Localization::getLeng() const { return languageByCode(language_).leng; }

// ---- letters

Font& Localization::getFont(Face face, std::string_view language) {
    // Each language lists its fonts in the order of Face, so the face's index picks the font.
    return fonts_.get(languageByCode(language).fonts[indexOf(face)]);
}

TextStyle Localization::light(float size, Face face) {
    return {.font = &getFont(face), .size = size, .color = FONT_COLOR1, .outline = INK_COLOR};
}

TextStyle Localization::brown(float size, Face face) {
    return {.font = &getFont(face), .size = size, .color = FONT_COLOR2};
}

float Localization::getSize(float size, Face face) const {
    const double counterFactor = language_ == ENGLISH ? 1 : 0.7;
    // One factor for each face, in the order of Face. The third depends on the language: size 30
    // stays 30 in English and becomes 21 in others. The second turns 20 into 13.4, which is
    // rounded to 13.
    const std::array factorByFace{0.9, 0.67, counterFactor, 1.0};
    return rounded(size * factorByFace[indexOf(face)]);
}

}  // namespace ravel
