#include <gtest/gtest.h>

#include "levels/ScriptedBattle.h"

namespace ravel {
namespace {

constexpr int ORC_KING = 53;

GameUnit* kingOf(const GameEngine& battle) {
    const auto& men = battle.manArray();
    const auto king = std::ranges::find(men, ORC_KING, [](auto* man) { return man->data.type; });
    return king == men.end() ? nullptr : *king;
}

TEST(ThroneBoss, MustBeKilledToWinEvenIfTheFieldIsEmptyBefore) {
    for (const bool isWounded : {true, false}) {
        ScriptedBattle test("BossOrkBig", 1);
        const GameEngine& battle = test.battle;
        const auto waitForKing = [&](int ticks) {
            return test.runUntil(
                [&] {
                    if (kingOf(battle)) return true;
                    test.clearField();
                    return battle.isGameOwer();
                },
                ticks);
        };
        test.announce(12);
        test.battle.waves().startNextWave();
        ASSERT_GE(waitForKing(3600), 0);
        ASSERT_FALSE(battle.isGameOwer());

        GameUnit& king = *kingOf(battle);
        if (isWounded)
            king.addHp(-0.6 * king.maxHp, false);
        else
            king.deleteIt();
        test.run(2);
        EXPECT_TRUE(king.isDead) << "he has gone back to his throne";
        ASSERT_GE(waitForKing(900), 0);
        ASSERT_FALSE(battle.isGameOwer());

        kingOf(battle)->death();
        test.run(400);
        ASSERT_TRUE(battle.result());
        EXPECT_TRUE(battle.result()->isWon);
    }
}

}  // namespace
}  // namespace ravel
