/*
 * Opens the preview of a battle's enemies and reads the numbers shown beside them, then taps on
 * one enemy the player has met and on one he hasn't.
 */
#include "engine/Text.h"
#include "model/levels/BattleSetup.h"
#include "screens/enemies/SpyMenu.h"
#include "services/state/GameData.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

TEST(SpyMenu, CountsTheEnemiesAndDescribesThoseWhomThePlayerHasMet) {
    TestGame game;
    game.data.markSeen("41");
    BattlePlan battle;
    // Pairs of enemy and number: 41 comes 5 + 2 = 7 times over two entries, 42 comes 3 times.
    battle.balance.enemys = {{{{41, 5}, {0, 30}, {42, 3}}}, {{{41, 2}}}, {{{0, 10}}}};
    const auto window = game.stage.add<SpyMenu>(game, battle);
    game.run(30);
    const auto wordsOf = [&](const char* name) {
        std::string words;
        const Ref<Node> group = game.stage.find(name);
        for (const Ref<Node>& child : dynamic_cast<const Group&>(*group).children()) {
            if (const auto* text = dynamic_cast<const Text*>(child.get())) words += text->text();
        }
        return words;
    };
    EXPECT_EQ(wordsOf("enemy 41"), "x7");
    EXPECT_EQ(wordsOf("enemy 42"), "x3");
    EXPECT_EQ(wordsOf("skull"), "3");

    const std::size_t open = window->children().size();
    // Only 41 was marked as seen, so this tap must add nothing to the window.
    game.tapOn("enemy 42");
    EXPECT_EQ(window->children().size(), open);
    game.run(20);
    game.tapOn("enemy 41");
    EXPECT_GT(window->children().size(), open);
}

}  // namespace
}  // namespace ravel
