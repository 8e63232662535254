/*
 * Runs a called Ufo against dense crowds of orcs and checks its limits: the number of blows, the
 * reward for kills, and the moment at which it stops. Both tests add up the whole crowd, so they
 * don't depend on which orcs are hit.
 */
#include "battle/commands/Ufo.h"
#include "support/TestBattle.h"

namespace ravel {
namespace {

constexpr Vec2 SHEEP{512, 400};
constexpr int ABOARD = 370;  // ticks until the sheep is aboard and the last shot has hit

/// Adds orcs in rows of four, so close together that each blow can choose among many.
std::vector<GameUnit*> addCrowd(TestBattle& test, int size, double hp) {
    std::vector<GameUnit*> orcs;
    for (int i = 0; i < size; ++i) {
        // Orc 5 stands at {20, 5} from the sheep, and 40 orcs fill no more than 60 by 45.
        const Vec2 aside{static_cast<float>(20 * (i % 4)), static_cast<float>(5 * (i / 4))};
        orcs.push_back(&test.dummy(SHEEP + aside));
        orcs.back()->hp = hp;
    }
    return orcs;
}

TEST(Ufo, StrikesExactlyAsOftenAsAllowedInALargeCrowd) {
    TestBattle test;
    const std::vector<GameUnit*> orcs = addCrowd(test, 40, DUMMY_HP);
    const GameUnit& knight = test.dummy(SHEEP, TEAM_PLAYER, KNIGHT);
    callUfo(test.battle, SHEEP, {.damage = 50, .count = 6});
    test.game.run(600);
    double lostHp = 0;
    for (const GameUnit* orc : orcs) lostHp += DUMMY_HP - orc->hp;
    EXPECT_EQ(lostHp, 6 * 50);
    EXPECT_EQ(knight.hp, DUMMY_HP);
}

TEST(Ufo, PaysOnceForEachKillAndStopsWhenTheSheepIsAboard) {
    TestBattle test;
    const std::vector<GameUnit*> orcs = addCrowd(test, 100, 1);
    const double moneyBefore = test.battle.money();
    callUfo(test.battle, SHEEP, {.damage = 50, .count = 1000, .stun = 60});
    const auto countDead = [&] { return std::ranges::count(orcs, true, &GameUnit::isDead); };
    test.game.run(ABOARD);
    const auto killed = countDead();
    // Integer division makes this bound 11. Staying below 100 proves that time ended the strikes,
    // since living targets and blows were left.
    EXPECT_GT(killed, 170 / 15);
    EXPECT_LT(killed, 100);
    test.game.run(300);
    EXPECT_EQ(countDead(), killed);
    EXPECT_EQ(test.battle.money() - moneyBefore, killed * orcs.front()->data.coinsCount);
}

}  // namespace
}  // namespace ravel
