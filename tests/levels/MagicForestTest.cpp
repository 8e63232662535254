#include <gmock/gmock.h>

#include "battle/GameScenario.h"
#include "levels/Pupil.h"
#include "services/Localization.h"

namespace ravel {
namespace {

TEST(MagicForest, TreesAndSoldiersLetEachOtherFinish) {
    NewGame game;
    BattleHost host;
    BattleSetup setup = setupOfLevel(game, "magicForest3");
    setup.balance.monstersTotal = 1000;  // nobody fights
    GameEngine battle(game, game.stage, std::move(setup), host);
    for (int soldier = 0; soldier < 5; ++soldier) {
        battle.createMan({.type = KNIGHT, .team = TEAM_PLAYER, .position = {512, 100}})
            ->unitAiManager.setBase(std::make_shared<AIManager>(StateList{}));
    }
    std::set<std::string> heard;
    std::size_t most = 0;
    const std::string trees = game.texts.getText("MF_3_last_2");
    Waves& waves = battle.waves();
    waves.startNextWave();
    const auto hearAll = [&] {
        const std::vector<std::string> words = wordsIn(*battle.mcEffectsContainer);
        most = std::max(most, words.size());
        if (std::ranges::count(words, trees) > 0) EXPECT_THAT(words, testing::Each(trees));
        heard.insert(words.begin(), words.end());
        return waves.currentWave() >= 4 && waves.waveTimer <= Waves::REST / 2;
    };
    ASSERT_NE(runUntil(game, hearAll, 20'000), -1);
    for (const char* line : {"MF_3_w2_4", "MF_3_last_2", "MF_3_last_4"})
        EXPECT_THAT(heard, testing::Contains(game.texts.getText(line)));
    EXPECT_LE(most, 9) << "two trees are answered by four soldiers each, and a wolf";
}

TEST(MagicForest, SendsItsKnightOnlyWithTheStoryThatAnnouncesHim) {
    NewGame game;
    BattleHost host;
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
