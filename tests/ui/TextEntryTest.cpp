/*
 * Tests a text entry through the key events that the stage passes to it: what it accepts, and how
 * long it holds the keyboard.
 */
#include "support/TestGame.h"
#include "ui/TextEntry.h"

namespace ravel {
namespace {

bool type(Game& game, const std::string& characters) {
    return game.stage.key({.name = Key::Name::Characters, .characters = characters});
}

TEST(TextEntry, CountsCharactersAndTakesNoEmoji) {
    TestGame game;
    const auto entry = game.stage.add<TextEntry>(game, TextEntry::Setup{.limit = 4});
    // The limit counts characters, not bytes: "Жора" fits although it takes eight. Emoji with
    // their joiners, control characters and broken UTF-8 are dropped without using up the limit.
    const std::pair<std::string, std::string> cases[]{
        {"Gormless", "Gorm"},
        {"Жора勇", "Жора"},
        {"a\U0001F600\u2764\uFE0F\u200D勇", "a勇"},
        {"a\n\tb", "ab"},
        {"\x80z\xE2\x82!\xFF", "z!"},
    };
    for (const auto& [typed, taken] : cases) {
        entry->setText("");
        type(game, typed);
        EXPECT_EQ(entry->text(), taken);
    }
    entry->setText("a勇");
    // Backspace in an empty entry changes nothing.
    for (const char* left : {"a", "", ""}) {
        game.stage.key({Key::Name::Backspace, true});
        game.stage.key({Key::Name::Backspace, false});
        EXPECT_EQ(entry->text(), left);
    }
}

TEST(TextEntry, GetsAllKeysExceptBackUntilItIsRemoved) {
    TestGame game;
    int backs = 0;
    game.stage.onBack([&] { ++backs; });
    TextEntry& entry = *game.stage.add<TextEntry>(game, TextEntry::Setup{});
    entry.submitted.connect([&] { entry.removeSelf(); });
    EXPECT_TRUE(game.stage.isTyping());
    EXPECT_TRUE(type(game, "a"));
    // Both halves of the key press count as handled, but the stage's handler runs once.
    for (const bool isDown : {true, false}) EXPECT_TRUE(game.stage.key({Key::Name::Back, isDown}));
    EXPECT_EQ(backs, 1);

    game.stage.key({Key::Name::Enter});
    EXPECT_FALSE(game.stage.isTyping());
    EXPECT_FALSE(type(game, "a"));
}

}  // namespace
}  // namespace ravel
