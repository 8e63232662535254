// Texts and typefaces in the player's language. A text that the language lacks is given in English,
// and one that English lacks as its key.
#pragma once

#include <map>
#include <string>

#include "engine/Text.h"

namespace ravel {

/// The font slots.
enum class Face { Title = 1, Body, Counter, Label };

class Localization {
public:
    Localization(Log& log, Fonts& fonts, std::string dataFolder);

    const std::string& language() const { return language_; }

    std::string getText(std::string_view key);
    /// The name of a card, unit or level: `getName("level1", "Levels")`.
    std::string getName(std::string_view id, std::string_view category);
    Font& getFont(Face face);

    /// The game's two ways of writing: light with a dark outline, for anywhere,
    TextStyle light(float size, Face face = Face::Body);
    /// and brown, for parchment.
    TextStyle brown(float size, Face face = Face::Body);

private:
    using Table = std::map<std::string, std::string, std::less<>>;
    const Table& table(const std::string& language);

    Log& log_;
    Fonts& fonts_;
    std::string folder_;
    std::string language_ = "en";
    std::map<std::string, Table> tables_;
};

}  // namespace ravel
