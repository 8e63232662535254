/*
 * Plays two forest levels on a fresh game with the real level scripts and judges them by what
 * appears on the field. One test samples the words shown in the effects container while the waves
 * go by, and so learns which lines are heard and how many show at once. The other tells the same
 * story twice within one game and looks for a knight among the units.
 */
#include <gmock/gmock.h>

#include "battle/GameScenario.h"
#include "levels/Pupil.h"
#include "services/Localization.h"

namespace ravel {
namespace {

TEST(MagicForest, TreesAndSoldiersDoNotInterruptEachOther) {
    NewGame game;
    BattleHost host;
    BattleSetup setup = setupOfLevel(game, "magicForest3");
    setup.balance.monstersTotal = 1000;  // enough lives for all enemies, since nobody fights them
    GameEngine battle(game, game.stage, std::move(setup), host);
    for (int soldier = 0; soldier < 5; ++soldier) {
        GameUnit& man =
            *battle.createMan({.type = KNIGHT, .team = TEAM_PLAYER, .position = {512, 100}});
        // An empty state list leaves the soldier without any state to act in, so he stands there
        // and only talks.
        man.unitAiManager.setBase(std::make_shared<AIManager>(StateList{}));
    }
    std::set<std::string> heardLines;
    std::size_t mostAtOnce = 0;
    const std::string lineOfTrees = game.texts.getText("MF_3_last_2");
    Waves& waves = battle.waves();
    waves.startNextWave();
    // The condition does the measuring as well: each call records the words shown at that moment,
    // so lines are heard only as long as runUntil keeps calling it.
    const auto listenUntilLastWaves = [&] {
        const std::vector<std::string> words = wordsIn(*battle.mcEffectsContainer);
        mostAtOnce = std::max(mostAtOnce, words.size());
        // Several trees may say this line together, but no other words may show beside it.
        if (std::ranges::count(words, lineOfTrees) > 0)
            EXPECT_THAT(words, testing::Each(lineOfTrees));
        heardLines.insert(words.begin(), words.end());
        return waves.currentWave() >= 4 && waves.waveTimer <= Waves::REST / 2;
    };
    ASSERT_NE(runUntil(game, listenUntilLastWaves, 20'000), -1);
    for (const char* line : {"MF_3_w2_4", "MF_3_last_2", "MF_3_last_4"})
        EXPECT_THAT(heardLines, testing::Contains(game.texts.getText(line)));
    EXPECT_LE(mostAtOnce, 9) << "two trees are answered by four soldiers each, and a wolf";
}

TEST(MagicForest, BringsItsKnightOnlyWhenItsStoryIsTold) {
    NewGame game;
    BattleHost host;
    // Both rounds share one game, so what the first battle marks as told still counts in the
    // second. The loop variable is also the expected answer: a knight in the first round, none in
    // the second.
    for (const bool isFirst : {true, false}) {
        GameEngine battle(game, game.stage, setupOfLevel(game, "magicForest2"), host);
        battle.scope.start(tellStory(battle, {.node = "magicForest2"}));
        game.run(40);
        const auto isKnight = [](const GameUnit* man) { return man->data.type == KNIGHT; };
        EXPECT_EQ(std::ranges::any_of(battle.manArray(), isKnight), isFirst);
    }
}

}  // namespace
}  // namespace ravel
