/*
 * Checks the texts, fonts and number formats of the languages. Some tests walk through LANGUAGES
 * with the shipped texts, others write their own text files or saves, and the last ones compare
 * tables of inputs with the expected strings. The chosen language is state of the Localization:
 * setLanguage has to come before the fonts, sizes, texts and times that should follow it.
 */
#include <gmock/gmock.h>

#include "engine/Device.h"
#include "model/online/Tournament.h"
#include "services/Localization.h"
#include "services/saves/LoadSave.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

/// Returns the placeholders with their braces. One that is never closed reaches to the end of the
/// text.
std::set<std::string> placeholdersIn(const std::string& text) {
    // A set, so a translation may reorder or repeat placeholders without counting as different.
    std::set<std::string> found;
    for (auto open = text.find('{'); open != text.npos; open = text.find('{', open + 1)) {
        // For "a {0} b" the braces are at 2 and 4, which gives the length 4 - 2 + 1 = 3 and the
        // result "{0}". Without a closing brace find returns npos, and min replaces it by the size
        // of the text.
        found.insert(text.substr(open, std::min(text.find('}', open), text.size()) - open + 1));
    }
    return found;
}

TEST(Texts, EveryLanguageHasTheKeysAndPlaceholdersOfEnglish) {
    TestGame game;
    const Localization::Table& english = game.texts.table("en");
    // With an empty English table the first loop over its keys would check nothing.
    ASSERT_FALSE(english.empty());
    // Faults are gathered instead of failing one by one, so a single run names them all with
    // language and key.
    std::string faults;
    for (const Language& language : LANGUAGES) {
        const Localization::Table& texts = game.texts.table(language.code);
        const auto addFault = [&](const std::string& key, const char* fault) {
            faults += std::string(language.code) + ": " + key + fault + "\n";
        };
        for (const auto& [key, source] : english) {
            const auto text = texts.find(key);
            if (text == texts.end() || text->second.empty()) {
                addFault(key, " is missing");
            } else if (placeholdersIn(text->second) != placeholdersIn(source)) {
                addFault(key, " has other placeholders");
            }
        }
        for (const auto& [key, text] : texts) {
            if (!english.contains(key)) addFault(key, " has no English text");
        }
    }
    EXPECT_TRUE(faults.empty()) << faults;
}

TEST(Texts, EveryFontOfALanguageHasAllItsLetters) {
    TestGame game;
    for (const Language& language : LANGUAGES) {
        std::string all;
        for (const auto& [key, text] : game.texts.table(language.code)) all += text;
        // A line break has no glyph of its own and would be counted as a missing letter.
        std::erase(all, '\n');
        // Comes before getFont, because the same face may use another font in another language.
        game.texts.setLanguage(language.code);
        for (const Face face : {Face::Title, Face::Body, Face::Counter, Face::Label}) {
            const Font::Line line = game.texts.getFont(face).shape(all);
            EXPECT_FALSE(line.glyphs.empty());
            // Index 0 is the glyph that a font shows for characters it doesn't have.
            EXPECT_EQ(std::ranges::count(line.glyphs, 0U, &Font::Glyph::index), 0)
                << language.code << ", face " << static_cast<int>(face);
        }
    }
}

// The description of the quest must contain the caption of its league, so a new wording of one has
// to be made in the other as well.
TEST(Texts, AQuestNamesItsLeagueAsTheTournamentDoes) {
    TestGame game;
    const auto withoutBlanks = [](std::string text) {
        std::erase(text, ' ');  // some languages write the number without one
        return text;
    };
    for (const Language& language : LANGUAGES) {
        game.texts.setLanguage(language.code);
        for (int league = 2; league <= 6; ++league) {
            const std::string quest = "win_tournament_top5_" + std::to_string(league);
            EXPECT_THAT(withoutBlanks(game.texts.getDescription(quest, "Tasks")),
                        testing::HasSubstr(withoutBlanks(leagueCaption(game.texts, league))))
                << language.code;
        }
    }
}

// "a" is found in German, "b" only in English, and "c" nowhere, so its key is shown. Names and
// descriptions are looked up as in "Cards.Elf.name"; an empty description counts as missing.
TEST(Texts, AMissingTextIsReplacedByEnglishAndThenByItsKey) {
    const TempFolder data;
    ASSERT_FALSE(writeFile(
        data.path + "/texts/en.json",
        R"({"a": "sheep", "b": "goat", "Cards.Elf.name": "Elf", "Cards.Elf.description": ""})"));
    ASSERT_FALSE(writeFile(data.path + "/texts/de.json", R"({"a": "Schaf"})"));
    TestGame game;
    LoadSave saves(game.log, {});
    // The language is given by its name here, not by its code, and still selects de.json.
    Localization texts(game.log, game.fonts, saves, data.path, "Deutsch");

    EXPECT_EQ(texts.getText("a") + texts.getText("b") + texts.getText("c"), "Schafgoatc");
    EXPECT_EQ(texts.getName("Elf", "Cards"), "Elf");
    EXPECT_EQ(texts.getName("Elf", "Units"), "No NAME: Elf");
    EXPECT_THAT(texts.getDescription("Elf", "Cards"), testing::StartsWith("Elf:No TEXT "));
}

// The calls share one folder of documents, so their order matters: once "fr" is saved, the locale
// "uk" no longer has a say.
TEST(Texts, TheDeviceChoosesTheLanguageOnlyUntilOneIsSaved) {
    const TempFolder documents;
    const auto languageOn = [&](const char* locale, const char* chosen = nullptr) {
        // Declared before the game, which gets a pointer to it through the platform and must be
        // destroyed first.
        Device device;
        device.facts.language = locale;
        Platform platform = testPlatform(documents.path);
        platform.device = &device;
        TestGame game(platform);
        game.saves.init();
        if (chosen) {
            game.texts.setLanguage(chosen);
            // The reset follows the choice to show that the chosen language outlasts it.
            game.saves.resetData();
            game.saves.save();
        }
        return game.texts.language();
    };
    EXPECT_EQ(languageOn("be"), "ru");
    EXPECT_EQ(languageOn("by"), "ru");
    EXPECT_EQ(languageOn("es"), "en");
    // "../settings" is no language code, so the choice is ignored and the locale still decides.
    EXPECT_EQ(languageOn("de", "../settings"), "de");
    EXPECT_EQ(languageOn("de", "fr"), "fr");
    EXPECT_EQ(languageOn("uk"), "fr");
}

TEST(Texts, FontSizesDependOnTheScript) {
    TestGame game;
    Localization& texts = game.texts;
    EXPECT_EQ(texts.getSize(30, Face::Counter), 30);
    texts.setLanguage("ru");
    EXPECT_EQ(texts.getSize(30, Face::Counter), 21);
}

// Smaller units are cut off, not rounded: DAY - 1 is 23:59:59 and gives 23 hours and 59 minutes. A
// negative wait becomes 0.
TEST(Texts, AWaitIsWrittenInItsTwoLargestUnits) {
    TestGame game;
    const std::tuple<Seconds, const char*, std::vector<TextValue>> CASES[]{
        {-5, "time_second", {0}},
        {59, "time_second", {59}},
        {60, "time_minute_sec", {1, 0}},
        {DAY - 1, "time_hour_minute", {23, 59}},
        {DAY + 2 * HOUR, "time_day_hour", {1, 2}},
    };
    for (const auto& [wait, key, values] : CASES) {
        EXPECT_EQ(getTimeString(game.texts, wait), game.texts.getText(key, values));
    }
}

// Tenths are cut, so 59.97 shows 59.9 and not 60.0. isShort leaves out hours only while they are
// zero, and noTenth still shows the tenth of 9.5. The clock wraps after a day: 90000 seconds are
// 25 hours and show 1:00:00, and -5 shows five seconds before midnight.
TEST(Texts, AClockIsWrittenInTheRequestedForm) {
    TestGame game;
    const ClockForm shortest{.noTenth = true, .isShort = true};
    const std::tuple<double, ClockForm, const char*> CASES[]{
        {65, {}, "0:01:05.0"},        {65, {.isShort = true}, "01:05.0"},
        {65, shortest, "01:05"},      {59.97, {.isShort = true}, "00:59.9"},
        {9.5, shortest, "00:09.5"},   {3725, shortest, "1:02:05"},
        {90000, shortest, "1:00:00"}, {-5, shortest, "23:59:55"},
    };
    for (const auto& [seconds, form, text] : CASES)
        EXPECT_EQ(getTime(game.texts, seconds, form), text);
}

TEST(Texts, NumbersFollowTheRulesOfTheLanguage) {
    TestGame game;
    // German puts a narrow no-break space (U+202F) before the percent sign, while Indonesian
    // shares only its decimal comma.
    const std::tuple<const char*, const char*, const char*, const char*> CASES[]{
        {"en", "2.5", "6.9%", "00:09.5"},
        {"de", "2,5", "6,9\u202f%", "00:09,5"},
        {"id", "2,5", "6,9%", "00:09,5"},
    };
    for (const auto& [language, number, percentage, time] : CASES) {
        game.texts.setLanguage(language);
        EXPECT_EQ(game.texts.getNumber(2.5), number);
        EXPECT_EQ(game.texts.getText("percent", {6.9F}), percentage);
        EXPECT_EQ(getTime(game.texts, 9.5, {.isShort = true}), time);
    }
}

}  // namespace
}  // namespace ravel
