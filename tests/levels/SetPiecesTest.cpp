// Checks objects that scripts put on a field: the arena's crystal and two talking sheep.
#include "battle/FieldTouches.h"
#include "levels/ScriptedBattle.h"

namespace ravel {
namespace {

// The far orc must lose more than 25 points of his way and the near one must end up before point
// 6, while the player's unit stays where it is.
TEST(ArenaCrystal, SendsEnemiesBackAndThenReloadsForAMinute) {
    ScriptedBattle test("Survival");
    GameUnit& far = test.walker(ORC, 60);
    GameUnit& near = test.walker(ORC, 20);
    GameUnit& friendly = test.dummy({900, 500}, TEAM_PLAYER);
    test.game.run(2);
    ASSERT_TRUE(test.tapOn("crystal"));
    const int before = far.currentPoint;
    constexpr int TICKS_AFTER_TAP = 14;
    test.game.run(TICKS_AFTER_TAP);
    EXPECT_LT(far.currentPoint, before - 25);
    EXPECT_LT(near.currentPoint, 6);
    EXPECT_EQ(friendly.position(), (Vec2{900, 500}));
    int touches = 0;
    // Counts presses that reach the field. The sleeping crystal must take the tap itself, so the
    // count stays at 0.
    test.battle.touches().pressed.connect([&] { ++touches; });
    EXPECT_TRUE(test.tapOn("crystal sleeps"));
    EXPECT_EQ(touches, 0) << "a tap on the crystal would send a selected hero there";
    const int time = test.runUntil([&] { return test.game.stage.find("crystal") != nullptr; });
    constexpr int BEFORE_SINKING = 30, SINKING = 60, RISING = 1800;
    // The wait is measured from 14 ticks after the tap, so 30 + 60 + 1800 - 14 = 1876 ticks are
    // expected, give or take 5.
    EXPECT_NEAR(time, BEFORE_SINKING + SINKING + RISING - TICKS_AFTER_TAP, 5);
}

// Around each of two places stand five pairs of orcs, 20 in all. The twins share one spot, so two
// of them can be equally near, and still only one may be served.
TEST(TalkingSheep, HealAndProtectOnlyTheFirstWhoComes) {
    ScriptedBattle test("Wood3");
    std::vector<GameUnit*> woundedOrcs;
    for (const Vec2 drop : {Vec2{424, 620}, Vec2{294, 280}}) {
        for (const Vec2 aside : {Vec2{-25, -25}, {25, -25}, {0, 0}, {-25, 25}, {25, 25}}) {
            for (int twin = 0; twin < 2; ++twin) {
                GameUnit& orc = test.dummy(drop + aside);
                // With 1 health left, any healing shows as more than 1.
                orc.hp = 1;
                woundedOrcs.push_back(&orc);
            }
        }
    }
    const auto countHealed = [&] {
        return std::ranges::count_if(woundedOrcs, [](const GameUnit* orc) {
            return orc->hp > 1 && orc->isHaveCast("AddProtection");
        });
    };
    // A timeout fails here too, since it gives a negative number.
    EXPECT_GT(test.runUntil([&] { return countHealed() > 0; }), 900);
    // Gives further orcs the time to be healed, too, if more than one were served.
    test.game.run(200);
    EXPECT_EQ(countHealed(), 1);
}

}  // namespace
}  // namespace ravel
