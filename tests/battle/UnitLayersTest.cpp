/*
 * Checks how temporary values laid over a unit give way to what lies beneath: a second will over
 * its orders, and pause, grey and look over its figure. Each layer is set under the address of an
 * owner, and the tests compare the unit before and after a removal.
 */
#include "battle/ai/States.h"
#include "services/constants/Clips.h"
#include "support/TestBattle.h"

namespace ravel {
namespace {

constexpr int SHEEP = 2;
/// Only the addresses of these two are used.
const int firstOwner = 0, secondOwner = 0;

std::shared_ptr<AIManager> makeWalkingWill(GameUnit& man) {
    return std::make_shared<AIManager>(makeStates(man, std::vector<std::string>{"MoveLineState"}));
}

TEST(UnitLayers, AnOrderIsSuspendedWhileAnotherWillControlsTheUnit) {
    TestBattle test;
    GameUnit& orc = test.walker(ORC);
    orc.addUrgentState(StunState(orc, 40));
    test.game.run(10);
    const Vec2 stunnedAt = orc.position();
    orc.unitAiManager.set(&firstOwner, makeWalkingWill(orc));
    test.game.run(60);
    const Vec2 reached = orc.position();
    EXPECT_GT(reached.x, stunnedAt.x);

    orc.unitAiManager.remove(&firstOwner);
    // The stun had 40 - 10 = 30 ticks left when the other will took over. It doesn't run down
    // meanwhile, so the unit stands for these 30 ticks and walks within the next 20.
    test.game.run(30);
    EXPECT_EQ(orc.position(), reached);
    test.game.run(20);
    EXPECT_GT(orc.position().x, reached.x);
}

TEST(UnitLayers, AWillThatReturnsGoesOnFromWhereTheUnitIsNow) {
    TestBattle test;
    GameUnit& orc = test.walker(ORC);
    test.game.run(10);
    orc.unitAiManager.set(&firstOwner, makeWalkingWill(orc));
    test.game.run(200);
    const float reached = orc.position().x;
    orc.unitAiManager.remove(&firstOwner);
    test.game.run(20);
    EXPECT_GT(orc.position().x, reached);
}

TEST(UnitLayers, ANewFigureStaysPausedAndGreyAndBelowTheEffects) {
    TestBattle test;
    GameUnit& orc = test.walker(ORC);
    const Ref<Node> stars = orc.addEffect("anim/Stun", {});
    orc.isPaused.set(&firstOwner, true);
    orc.isGrey.set(&firstOwner, true);
    orc.look.set(&secondOwner, {SHEEP});
    orc.loadSkin(ANIM_RUN);
    EXPECT_FALSE(orc.mcGuy->isPlaying());
    EXPECT_EQ(orc.mcGuy->saturation, 0);
    EXPECT_EQ(orc.mcGuyContainer->children().back(), stars);

    orc.isPaused.remove(&firstOwner);
    EXPECT_TRUE(orc.mcGuy->isPlaying());
    orc.death();
    // Removing the look from a dead unit must not change its figure back, so it stays a sheep.
    orc.look.remove(&secondOwner);
    EXPECT_EQ(orc.mcGuy->definition().skin, "Sheep");
}

}  // namespace
}  // namespace ravel
