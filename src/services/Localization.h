// Texts and typefaces in the player's language, which is part of the save. A text that the language
// lacks is given in English, and one that English lacks as its key. What is on the screen when the
// language changes stays as it was made.
#pragma once

#include <array>
#include <map>
#include <string>

#include "engine/Text.h"
#include "services/Utils.h"

namespace ravel {

class LoadSave;

/// The font slots.
enum class Face { Title = 1, Body, Counter, Label };

/// What else a new one needs: data/texts/README.md.
struct Language {
    std::string_view code;
    int leng;                          ///< how many bytes a letter takes
    std::array<const char*, 4> fonts;  ///< by Face
};

/// In the order of the picker.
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

    /// The device's `locale` chooses the language of a player who has no save yet.
    Localization(Log& log, Fonts& fonts, LoadSave& saves, std::string dataFolder,
                 std::string_view locale);

    const std::string& language() const { return language_; }
    /// Ignores what is none of the LANGUAGES.
    void setLanguage(std::string_view language);

    // ---- texts

    bool has(std::string_view key) { return find(key) != nullptr; }
    std::string getText(std::string_view key);
    /// With its placeholders filled: `getText("win_streak", {3, 5})`.
    std::string getText(std::string_view key, const std::vector<TextValue>& values);
    /// Chooses among the translations, by language, of a text that came from elsewhere.
    std::string get(const Table& translations) const;

    /// Of one of the "Cards", "Levels", "Tasks", "Units" or "Casts": `getName("level1", "Levels")`.
    /// What is missing gives a text that nobody can overlook.
    std::string getName(std::string_view id, std::string_view category);
    std::string getDescription(std::string_view id, std::string_view category);

    /// Reads them anew. What `addedFolder` has in files of the same names holds over the game's
    /// own.
    void reload(std::string addedFolder);

    /// All texts of one language, by key.
    const Table& table(std::string_view language);

    /// How many bytes a letter of the language takes.
    int getLeng() const;
    /// How long a text is, where that decides on room or time. Blanks and signs, which take one
    /// byte in every language, count for less beside longer letters.
    float characterCount(std::string_view text) const {
        return static_cast<float>(text.size()) / static_cast<float>(getLeng());
    }

    // ---- letters

    Font& getFont(Face face) { return getFont(face, language_); }
    Font& getFont(Face face, std::string_view language);

    /// The game's two ways of writing: light with a dark outline, for anywhere,
    TextStyle light(float size, Face face = Face::Body);
    /// and brown, for parchment. Both take the size as it is shown.
    TextStyle brown(float size, Face face = Face::Body);

    /// The size to show for a nominal one: it evens out the faces.
    float getSize(float size, Face face = Face::Title) const;

private:
    const std::string* find(std::string_view key);

    Log& log_;
    Fonts& fonts_;
    std::string folder_;
    std::string language_;
    std::string addedFolder_;
    std::map<std::string, Table, std::less<>> tables_;
};

}  // namespace ravel
