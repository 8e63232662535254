/*
 * Checks which heroes and tower cards a battle starts with, first in a new game and again after
 * levels 1 to 5 are won.
 */
#include <gmock/gmock.h>

#include "model/map/FirstChapter.h"
#include "model/map/LevelBattle.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

using testing::ElementsAre;

// Lists the selected heroes before the tower cards; ElementsAre compares in this order, so the
// expected names must follow it.
std::vector<std::string> broughtTo(Game& game, const std::string& level) {
    startBattle(game, level);
    std::vector<std::string> names = game.nextBattle->selectedHeros;
    for (const Card& card : game.nextBattle->towerCards) names.push_back(card.name);
    return names;
}

TEST(LentRewards, GrowWithTheBattlesWon) {
    TestGame game;
    EXPECT_THAT(broughtTo(game, "level1"), ElementsAre("Hero1", "Ninja", "Elf"));
    for (int number = 1; number <= 5; ++number) {
        winLevel(game, startLevel(game, "level" + std::to_string(number)), 1);
    }
    EXPECT_THAT(broughtTo(game, "level6"),
                ElementsAre("Hero1", "Hero2", "Ninja", "Elf", "Knight", "Healer"));
}

}  // namespace
}  // namespace ravel
