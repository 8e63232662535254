// Texts and fonts in the player's language, which is stored in the save. A text that is missing in
// this language is returned in English, or else as its key. When the language changes, texts that
// are already on the screen stay as they are.
#pragma once

#include <array>
#include <map>
#include <string>

#include "engine/Text.h"
#include "services/Utils.h"

namespace ravel {

class LoadSave;

/// What a text is used for. Each language has a font for each of these uses.
enum class Face { Title = 1, Body, Counter, Label };

/// data/texts/README.md lists what else a new language needs.
struct Language {
    std::string_view code;
    int leng;                          ///< how many bytes a letter takes in UTF-8
    std::array<const char*, 4> fonts;  ///< file names, by Face
};

/// In the order in which the player can choose them.
inline constexpr auto LANGUAGES = std::to_array<Language>({
    {"en", 1, {"Title.ttf", "Body.ttf", "Counter.ttf", "Label.ttf"}},
    {"de", 1, {"Label.ttf", "Body.ttf", "Label.ttf", "Label.ttf"}},
    {"es", 1, {"Label.ttf", "Body.ttf", "Label.ttf", "Label.ttf"}},
    {"it", 1, {"Label.ttf", "Body.ttf", "Label.ttf", "Label.ttf"}},
    {"ja", 3, {"Cjk-ja.otf", "Cjk-ja.otf", "Cjk-ja.otf", "Cjk-ja.otf"}},
    {"uk", 2, {"Label.ttf", "Body.ttf", "Label.ttf", "Label.ttf"}},
    {"fr", 1, {"Label.ttf", "Body.ttf", "Label.ttf", "Label.ttf"}},
    {"id", 1, {"Title.ttf", "Body.ttf", "Counter.ttf", "Label.ttf"}},
    {"zh", 3, {"Cjk-zh.otf", "Cjk-zh.otf", "Cjk-zh.otf", "Cjk-zh.otf"}},
    {"ru", 2, {"Title.ttf", "Body.ttf", "Title.ttf", "Label.ttf"}},
});

class Localization {
public:
    using Table = std::map<std::string, std::string, std::less<>>;

    /// The device's `locale` decides the language until a save is loaded.
    Localization(Log& log, Fonts& fonts, LoadSave& saves, std::string dataFolder,
                 std::string_view locale);

    const std::string& language() const { return language_; }
    /// Does nothing if `language` isn't one of the LANGUAGES.
    void setLanguage(std::string_view language);

    // ---- texts

    bool has(std::string_view key) { return find(key) != nullptr; }
    std::string getText(std::string_view key);
    /// Also fills in the placeholders: `getText("win_streak", {3, 5})`. Numbers are written as by
    /// getNumber.
    std::string getText(std::string_view key, std::vector<TextValue> values);
    /// Writes a number by the rules of the player's language: "2.5" or "2,5".
    std::string getNumber(double number);
    /// Returns the entry of `translations` in the player's language, or else the English one. For
    /// texts that don't come from the game's own files.
    std::string get(const Table& translations) const;

    /// The name of something in the category "Cards", "Levels", "Tasks", "Units" or "Casts":
    /// `getName("level1", "Levels")`. A missing name is replaced by a text that nobody can
    /// overlook.
    std::string getName(std::string_view id, std::string_view category);
    std::string getDescription(std::string_view id, std::string_view category);

    /// Reads all texts again. Files of the same names in `addedFolder` override the game's own
    /// texts.
    void reload(std::string addedFolder);

    /// All texts of one language, by key.
    const Table& table(std::string_view language);

    /// How many bytes a letter of the player's language takes.
    int getLeng() const;
    /// The approximate length of a text, used for layout and timing. In languages whose letters
    /// take several bytes, spaces and punctuation count for less, since they take only one byte.
    float characterCount(std::string_view text) const {
        return static_cast<float>(text.size()) / static_cast<float>(getLeng());
    }

    // ---- letters

    Font& getFont(Face face) { return getFont(face, language_); }
    Font& getFont(Face face, std::string_view language);

    /// The light text style with a dark outline, readable on any background.
    TextStyle light(float size, Face face = Face::Body);
    /// The brown text style, for parchment. Neither `light` nor `brown` adjusts `size` as `getSize`
    /// does.
    TextStyle brown(float size, Face face = Face::Body);

    /// Adjusts a size to the font, so that texts in all fonts look equally large.
    float getSize(float size, Face face = Face::Title) const;

private:
    const std::string* find(std::string_view key);
    std::string withLocalPoint(std::string number);

    Log& log_;
    Fonts& fonts_;
    std::string folder_;
    std::string language_;
    std::string addedFolder_;
    std::map<std::string, Table, std::less<>> tables_;
};

}  // namespace ravel
