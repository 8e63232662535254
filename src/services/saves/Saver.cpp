#include "services/saves/Saver.h"

#include <filesystem>

#include "engine/Depth.h"
#include "engine/Files.h"
#include "services/saves/Crypto.h"
#include "services/saves/SaveValue.h"

namespace ravel {
namespace {

/// A hundred times the size of the save of a finished game.
constexpr std::size_t MAX_SIZE = 16 << 20;

std::optional<Json> parse(std::string_view text) {
    if (isTooDeep(text)) return std::nullopt;
    Json table = Json::parse(text, nullptr, false);
    if (!table.is_structured()) return std::nullopt;
    return table;
}

/// Unpacks LZW with codes of two bytes, the high byte first. Codes below 256 are single bytes.
std::optional<std::string> unpack(std::string_view packed) {
    constexpr std::size_t BYTES = 256;
    constexpr std::size_t MOST_WORDS = BYTES * BYTES - BYTES;
    // A word is the output of one code and the first letter of the next one, so it is always a part
    // of `text`.
    struct Word {
        std::size_t start, length;
    };
    std::vector<Word> words;
    std::string text;
    if (packed.size() % 2 != 0) return std::nullopt;
    for (std::size_t i = 0; i < packed.size(); i += 2) {
        const std::size_t high = static_cast<unsigned char>(packed[i]);
        const std::size_t low = static_cast<unsigned char>(packed[i + 1]);
        const std::size_t code = high * BYTES + low;
        if (code >= BYTES + words.size() || text.size() > MAX_SIZE) return std::nullopt;
        const std::size_t start = text.size();
        if (code < BYTES) {
            text += static_cast<char>(code);
        } else {
            // Copies letter by letter, since the newest word may end with the letter that is copied
            // first here.
            const Word word = words[code - BYTES];
            for (std::size_t k = 0; k < word.length; ++k) text += text[word.start + k];
        }
        const std::size_t added = text.size() - start;
        if (words.size() < MOST_WORDS) words.push_back({.start = start, .length = added + 1});
    }
    return text;
}

}  // namespace

std::optional<Json> Saver::getData(std::string_view text) const {
    if (text.size() > MAX_SIZE) return std::nullopt;
    if (auto table = parse(text)) return table;
    const std::optional<std::string> plain = crypto::decrypt(text, passPhrase_);
    if (!plain) return std::nullopt;
    if (auto table = parse(*plain)) return table;
    return parse(unpack(*plain).value_or(""));
}

std::optional<Json> Saver::loadTable(const std::string& path) const {
    std::error_code problem;
    const std::uintmax_t size = std::filesystem::file_size(path, problem);
    if (problem || size > MAX_SIZE) return std::nullopt;
    return getData(readFile(path).value_or(""));
}

std::string Saver::getString(const Json& table) {
    // Replaces invalid UTF-8, such as in a name that was typed. Otherwise the game couldn't be
    // saved.
    return table.dump(-1, ' ', false, Json::error_handler_t::replace);
}

}  // namespace ravel
