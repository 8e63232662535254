/*
 * Runs single effects in a small battle and checks both what they do and that they vanish
 * afterwards. A spider must leave its young among the enemies, a rocket must steer to its goal or
 * give up, and a flame must follow the body part it sticks to. The waits have a limit, and -1 from
 * runUntil means that it ran out.
 */
#include "battle/commands/SpareEffects.h"
#include "support/TestBattle.h"

namespace ravel {
namespace {

TEST(SpareEffects, ASpiderLeavesItsYoungOnTheFieldAndDisappears) {
    TestBattle test;
    createSpider(test.battle, {500, 300}, {.count = 3});
    const auto& enemies = test.battle.manArray();
    ASSERT_NE(test.runUntil([&] { return enemies.size() == 3; }, 200), -1);
    EXPECT_TRUE(enemies[0]->isBot && enemies[0]->team == TEAM_ENEMY);
    const auto& shown = test.battle.mcEffectsContainer->children();
    EXPECT_NE(test.runUntil([&] { return shown.empty(); }, 100), -1);
}

TEST(SpareEffects, ARocketReachesItsTargetOrEndsIfItCannotSteer) {
    // With a turn of 10 the rocket can swing round to its target. With 0 it keeps its first
    // direction, misses, and must still be removed in time.
    for (const auto& [rot, isReached] : {std::pair(10.F, true), {0.F, false}}) {
        TestBattle test;
        const Vec2 target{300, 500};
        const Ref<Sprite> rocket = test.battle.effects.createAnimation(
            *test.battle.mcEffectsContainer, "arrows/Arrow", {500, 300});
        // Starts as the opposite of the expected result, so the test also fails if the callback
        // isn't called.
        bool endsNear = !isReached;
        createRocket(test.battle, rocket, target, {.rot = rot}, [&](const Ref<Sprite>& sprite) {
            endsNear = (sprite->position() - target).length() < 20;
        });
        EXPECT_NE(test.runUntil([&] { return rocket->isRemoved(); }, 301), -1);
        EXPECT_EQ(endsNear, isReached);
    }
}

TEST(SpareEffects, AnEffectInAFigureMovesWithThePartInWhichItSticks) {
    TestBattle test;
    const GameUnit& orc = test.dummy({500, 400});
    const auto stick = [&](Vec2 point) {
        return addAnimCommand(test.battle, orc.mcGuy, "anim/Fire", point, {}, 100);
    };
    // This point lies 200 above the orc's feet, where no part of the figure is, so there is
    // nothing to stick to and no effect is made.
    EXPECT_FALSE(stick({500, 200}));
    const Ref<Sprite> fire = stick(orc.hartPoint());
    ASSERT_TRUE(fire);
    const Vec2 before = fire->position();
    // The falling body must carry the flame along, which shows that it hangs on the part and not
    // on the field.
    orc.mcGuy->setSequence("death");
    test.game.run(30);
    EXPECT_GT((fire->position() - before).length(), 5);
    test.game.run(80);
    // 110 ticks have passed since the flame was made, more than the 100 it was given.
    EXPECT_TRUE(fire->isRemoved());
}

}  // namespace
}  // namespace ravel
