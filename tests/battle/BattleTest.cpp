#include "battle/Waves.h"
#include "battle/towers/Tower.h"
#include "support/TestBattle.h"

namespace ravel {
namespace {

TEST(Battle, FramesBecomeTicksAtTheGamesSpeed) {
    TestBattle test;
    for (const auto& [speed, ticks] :
         {std::pair(Speed::Normal, 10), {Speed::Double, 20}, {Speed::Slow, 2}}) {
        const int before = test.battle.tickCount();
        test.battle.setSpeed(speed);
        test.game.run(10);
        EXPECT_EQ(test.battle.tickCount() - before, ticks);
    }
    const Token pause = test.battle.pauseGame();
    test.battle.pauseGame().reset();
    test.game.run(10);
    EXPECT_EQ(test.battle.tickCount(), 32);
}

TEST(Battle, AWalkerMakesItsSpeedInEveryTick) {
    TestBattle test;
    const GameUnit& orc = test.walker(ORC);
    test.game.run(10);
    for (int tick = 0; tick < 200; ++tick) {
        const Vec2 before = orc.position();
        test.game.frame();
        ASSERT_NEAR((orc.position() - before).length(), orc.speed, 1e-3);
    }
}

TEST(Battle, IsLostWhenTheLivesRunOutThoughEnemiesStillPay) {
    TestBattle test(straightRoad({{{{ORC, 5}}}}));
    test.battle.waves().startNextWave();
    ASSERT_GT(test.runUntil([&] { return test.battle.result().has_value(); }), 0);
    EXPECT_FALSE(test.battle.result()->isWon);
    EXPECT_EQ(test.battle.money(), 200 + 5 * 5);
}

TEST(Battle, IsWonByAKnightAndItsEndCanBeHeld) {
    TestBattle test;
    Token held;
    test.game.observer.addEventListener(test.battle.scope, GAME_ENDED,
                                        [&](const GameEnd& end) { held = end.battle.holdEnd(); });
    test.battle.towerArray()[0]->grade({test.game.cardDefinitions, {"Knight"}}, 1);
    test.battle.waves().startNextWave();
    ASSERT_GT(test.runUntil([&] { return held != nullptr; }), 0);
    test.game.run(500);
    EXPECT_FALSE(test.battle.result());

    held.reset();
    test.game.run(125);
    ASSERT_TRUE(test.battle.result());
    EXPECT_TRUE(test.battle.result()->isWon);
    EXPECT_EQ(test.battle.result()->lives, 5);
}

/// Everybody's place and health, tick by tick.
std::vector<float> courseOf(std::uint64_t seed, Speed speed) {
    BattleSetup setup = straightRoad({{{{ORC, 6}}}});
    setup.seed = seed;
    std::vector<float> course;
    TestBattle test(setup);
    test.battle.setSpeed(speed);
    test.battle.towerArray()[0]->grade({test.game.cardDefinitions, {"Knight"}}, 1);
    test.battle.waves().startNextWave();
    test.game.observer.addEventListener(test.battle.scope, ENTER_FRAME, [&] {
        if (test.battle.isGameOwer()) return;
        for (const GameUnit* unit : test.battle.manArray()) {
            course.insert(course.end(),
                          {unit->position().x, unit->position().y, static_cast<float>(unit->hp)});
        }
    });
    test.runUntil([&] { return test.battle.isGameOwer(); });
    return course;
}

TEST(Battle, DependsOnItsSeedAndNotOnItsSpeed) {
    EXPECT_EQ(courseOf(5, Speed::Normal), courseOf(5, Speed::Double));
    EXPECT_NE(courseOf(5, Speed::Normal), courseOf(6, Speed::Normal));
}

}  // namespace
}  // namespace ravel
