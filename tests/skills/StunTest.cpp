/*
 * Checks that a second stun prolongs the mark on a walker but not the time he stands still.
 */
#include "skills/Skills.h"
#include "support/TestBattle.h"

namespace ravel {
namespace {

TEST(Stun, HoldsAWalkerOnceThoughARefreshKeepsItsMark) {
    TestBattle test(straightRoad(), skills::registerAll);
    GameUnit& orc = test.walker(ORC);
    test.game.run(10);
    const Vec2 place = orc.position();
    orc.addCast("Stun", {.time = 60});
    test.game.run(20);
    orc.addCast("Stun", {.time = 60});

    // Now 63 frames after the first stun; he walks by frame 80, and the mark ends at 81.
    test.game.run(43);
    EXPECT_EQ(orc.position(), place);
    test.game.run(17);
    EXPECT_NE(orc.position(), place);
    EXPECT_TRUE(orc.isFreeze);
    test.game.run(1);
    EXPECT_FALSE(orc.isFreeze);
    EXPECT_FALSE(orc.isHaveCast("Stun"));
}

}  // namespace
}  // namespace ravel
