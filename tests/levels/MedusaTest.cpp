#include <gmock/gmock.h>

#include "levels/ScriptedBattle.h"
#include "services/constants/Clips.h"

namespace ravel {
namespace {

struct Medusa : testing::Test {
    ScriptedBattle test{"Meduza3"};
    GameUnit& model = test.dummy({700, 300}, TEAM_PLAYER, KNIGHT);

    bool isPicked() const { return model.getEffect("anim/Danger") != nullptr; }
    /// False if she has lost interest.
    bool isPickedWithin(int ticks) {
        for (; ticks > 0 && !isPicked(); --ticks) test.run(1);
        return isPicked();
    }
    bool hasSeenHerself() const {
        return std::ranges::any_of(test.battle.mcUnitsContainer->children(), [](const auto& node) {
            const auto figure = std::dynamic_pointer_cast<BoneSprite>(node);
            return figure && figure->definition().skin == "Duza" &&
                   figure->animation() == ANIM_DEATH;
        });
    }
};

TEST_F(Medusa, PicksThreeForEveryWaveThatHasCome) {
    EXPECT_FALSE(isPickedWithin(1000));
    for (const int wave : {1, 2}) {
        test.announce(wave);
        int count = 0;
        for (; isPickedWithin(1000); ++count) {
            waitFor(test.game, "her to look away", [this] { return !isPicked(); });
        }
        EXPECT_EQ(count, 3 * wave);
    }
}

TEST_F(Medusa, CountsDownBeforeEachOfHerMoves) {
    test.announce(15);
    std::set<std::string> moves;
    for (int turn = 0; turn < 20; ++turn) {
        ASSERT_TRUE(isPickedWithin(1000));
        model.hp = DUMMY_HP;
        test.run(209);
        EXPECT_EQ(model.hp, DUMMY_HP);
        EXPECT_TRUE(isPicked());
        test.run(60);
        EXPECT_FALSE(isPicked());
        const bool isHurt = model.hp < DUMMY_HP;
        EXPECT_NE(model.isHaveCast("StunStone"), isHurt);
        moves.insert(!isHurt ? "look" : model.isHaveCast("Stun") ? "tail" : "fist");
        test.run(200);
    }
    EXPECT_THAT(moves, testing::ElementsAre("fist", "look", "tail"));
}

TEST_F(Medusa, LosesWhenHerLookMeetsPolishedArmour) {
    test.run(100);
    const GameUnit& orc = test.dummy({100, 100});
    waitFor(test.game, "the second wave", [this] {
        test.battle.waves().startNextWave();
        return test.battle.waves().currentWave() > 1;
    });
    test.battle.waves().startNextWave();
    ASSERT_GE(test.runUntil([&] { return hasSeenHerself(); }, 20'000), 0);
    ASSERT_FALSE(orc.isDead);
    ASSERT_GE(test.runUntil([&] { return test.battle.isSettled(); }, 200), 0);
    const int lives = test.battle.lives();
    test.game.observer.dispatchEvent(ENEMY_PASS, test.walker(ORC));
    EXPECT_LT(test.battle.lives(), lives);
    const int coins = test.battle.money();
    test.run(70);
    EXPECT_TRUE(orc.isDead);
    EXPECT_EQ(test.battle.money(), coins) << "stone pays nothing";
    test.run(400);
    ASSERT_TRUE(test.battle.result());
    EXPECT_TRUE(test.battle.result()->isWon);
    EXPECT_EQ(test.battle.result()->lives, lives) << "whoever gets out while she stands there";
}

struct MedusasGuest : Medusa, testing::WithParamInterface<bool> {};
INSTANTIATE_TEST_SUITE_P(Lives, MedusasGuest, testing::Bool());

TEST_P(MedusasGuest, HasTurnedHerToStoneBeforeTheFarewell) {
    constexpr int DUNSTAN = 8;
    test.run(100);
    for (const int wave : {1, 2}) {
        waitFor(test.game, "the wave", [&] {
            test.battle.waves().startNextWave();
            return test.battle.waves().currentWave() > wave;
        });
    }
    for (GameUnit* man : std::vector(test.battle.manArray())) {
        if (man->team == TEAM_ENEMY || (man->data.type == DUNSTAN && !GetParam())) man->deleteIt();
    }
    test.run(30);
    EXPECT_TRUE(test.battle.isSettled());
    const auto isTold = [&] { return test.game.stage.find("tap to go on") != nullptr; };
    ASSERT_GE(test.runUntil(isTold, 1800), 0);
    EXPECT_TRUE(hasSeenHerself());
}

}  // namespace
}  // namespace ravel
