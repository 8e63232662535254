// Plays the first ten battles with the game's own data, without a window, for a player with knights
// and elves.
#include "battle/Waves.h"
#include "battle/towers/Tower.h"
#include "model/levels/BattleSetup.h"
#include "model/levels/LevelDefinitions.h"
#include "model/levels/Loadout.h"
#include "model/map/LevelsManager.h"
#include "model/map/NodeData.h"
#include "services/events/BattleEvents.h"
#include "skills/Skills.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

/// Builds towers from the player's cards in turn, and upgrades them once no spot is free.
void spendCoins(GameEngine& battle) {
    const std::vector<Card>& deck = battle.setup.towerCards;
    const auto& towers = battle.towerArray();
    const bool hasNoFreeSpot = std::ranges::none_of(towers, &Tower::isStartTower);
    for (std::size_t i = 0; i < towers.size(); ++i) {
        Tower& tower = *towers[i];
        if (!hasNoFreeSpot && !tower.isStartTower()) continue;
        const Card& nextCard = deck[i % deck.size()];
        const TowerCard card =
            tower.card().value_or(TowerCard(battle.game.cardDefinitions, nextCard));
        if (tower.getMaxLevel(card)) tower.grade(card, card.currentLevel);
    }
}

struct FirstChapter : testing::TestWithParam<int> {};

TEST_P(FirstChapter, CanBePlayedThroughAllItsWaves) {
    TestGame game;
    skills::registerAll(game);
    const std::string node = "level" + std::to_string(GetParam());
    const std::string& level = game.levels.getLevelDataFile(node).level;
    BattleSetup setup = setupFor(game, game.levelDefinitions.planOf(level));
    setup.towerCards = {{.name = "Knight", .level = 3}, {.name = "Elf", .level = 3}};
    // This player isn't good, and an early defeat would leave the later waves untested.
    setup.balance.monstersTotal = 10'000;

    BattleHost host;
    GameEngine battle(game, game.stage, std::move(setup), host);
    int killed = 0;
    game.observer.addEventListener(battle.scope, MONSTER_DIE, [&](auto&&...) { ++killed; });
    battle.setSpeed(Speed::Double);
    for (int second = 0; second < 1800 && !battle.result(); ++second) {
        spendCoins(battle);
        if (!battle.isEnemyHere()) battle.waves().startNextWave();
        game.run(FRAMES_PER_SECOND);
    }
    ASSERT_TRUE(battle.result()) << "stuck in wave " << battle.waves().currentWave();
    EXPECT_TRUE(battle.result()->isWon);
    EXPECT_GT(battle.waves().currentWave(), battle.waves().waveCount());
    EXPECT_GT(killed, 0);
}

INSTANTIATE_TEST_SUITE_P(Level, FirstChapter, testing::Range(1, 11),
                         testing::PrintToStringParamName());

}  // namespace
}  // namespace ravel
