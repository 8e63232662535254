#include "battle/FieldTouches.h"
#include "support/TestBattle.h"

namespace ravel {
namespace {

using Phase = Touch::Phase;

struct CapturedFinger : testing::Test, TestBattle {
    CapturedFinger() {
        zoom.relay.connect([this](const Touch& touch) { relayed += touch.isBegan(); });
        game.stage.touch(Phase::Began, 1, SCREEN_CENTRE);
        EXPECT_TRUE(capture(1));
    }

    bool capture(int id) {
        return zoom.capture(drag, id, [this](const Touch& touch) { heard.push_back(touch.phase); });
    }
    bool isFieldFree() {
        const int before = relayed;
        game.tap(SCREEN_CENTRE);
        return relayed > before;
    }

    PinchZoom& zoom = battle.touches().zoom;
    Scope drag{battle.scope};
    std::vector<Phase> heard;
    int relayed = 0;
};

TEST_F(CapturedFinger, IsHeardAloneAndEvenOverAButton) {
    game.stage.touch(Phase::Began, 2, {300, 300});
    EXPECT_FALSE(capture(2));
    game.stage.touch(Phase::Ended, 2, {300, 300});
    EXPECT_FALSE(isFieldFree());

    battle.mcTopMenuLevel->addAt<TouchArea>({200, 200}, 50.F)->swallowTouches();
    game.stage.touch(Phase::Moved, 1, {200, 200});
    game.stage.touch(Phase::Ended, 1, {200, 200});
    EXPECT_EQ(heard, (std::vector{Phase::Moved, Phase::Ended}));
    EXPECT_FALSE(capture(1));
    EXPECT_TRUE(isFieldFree());
}

TEST_F(CapturedFinger, IsLetGoWithItsScope) {
    drag.end();
    EXPECT_TRUE(isFieldFree());
    game.stage.touch(Phase::Ended, 1, SCREEN_CENTRE);
    EXPECT_TRUE(heard.empty());
}

TEST_F(CapturedFinger, IsCancelledByThePauseMenu) {
    battle.showPauseMenu();
    game.stage.touch(Phase::Ended, 1, SCREEN_CENTRE);
    EXPECT_EQ(heard, std::vector{Phase::Cancelled});
}

}  // namespace
}  // namespace ravel
