#include "support/TestGame.h"
#include "ui/BannerQueue.h"
#include "ui/Window.h"

namespace ravel {
namespace {

struct Notice final : Window {
    explicit Notice(Game& game, float height = 300)
        : Window(game, {400, height}, "Notice"), exit(addCloseButton()) {
        closeOnBackdropTap();
    }

    const Ref<BtnNew> exit;
};

struct WindowTest : testing::Test {
    WindowTest() { game.run(30); }

    TestGame game;
    Ref<Notice> window = game.stage.add<Notice>(game);
};

TEST_F(WindowTest, AFingerLiftedBesideItClosesItAndItIsGoneWhenItSaysSo) {
    int calls = 0;
    window->closed.connect([&] {
        ++calls;
        EXPECT_TRUE(window->isRemoved());
    });
    game.tap(SCREEN_CENTRE);
    EXPECT_FALSE(window->isClosing());
    game.stage.touch(Touch::Phase::Began, 0, SCREEN_CENTRE);
    game.stage.touch(Touch::Phase::Ended, 0, SCREEN_CENTRE + Vec2{300, 0});
    game.run(30);
    EXPECT_EQ(calls, 1);
}

TEST_F(WindowTest, SomeAreClosedOnlyByATapNearTheSides) {
    struct Shy final : Window {
        Shy(Game& game, float band) : Window(game, {400, 300}, "Shy") { closeOnSideTap(band); }
    };
    window->removeSelf();
    const auto isClosedBy = [this](float band, float from, float to) {
        const auto shy = game.stage.add<Shy>(game, band);
        game.run(30);
        game.stage.touch(Touch::Phase::Began, 0, {from, 100});
        game.stage.touch(Touch::Phase::Ended, 0, {to, 100});
        const bool isClosed = shy->isClosing();
        shy->removeSelf();
        return isClosed;
    };
    EXPECT_TRUE(isClosedBy(0, -5, -5));
    EXPECT_TRUE(isClosedBy(0, GW + 5, GW + 5));
    EXPECT_FALSE(isClosedBy(0, 5, 5));
    EXPECT_TRUE(isClosedBy(100, 95, 95));
    EXPECT_FALSE(isClosedBy(100, 105, 105));
    EXPECT_FALSE(isClosedBy(100, 300, 50)) << "a finger that has slid there";
}

TEST_F(WindowTest, ASecondTapOnItsCrossMeansNothingThatLiesBeneath) {
    int taps = 0;
    const auto beneath = game.stage.add<TouchArea>();
    beneath->onTap([&] { ++taps; });
    beneath->toBack();
    game.run(30);
    const Vec2 cross = window->exit->localToContent({});
    game.tap(cross);
    while (!window->isRemoved()) game.run(1);
    game.tap(cross);
    EXPECT_EQ(taps, 0);
    game.tap(SCREEN_CENTRE);
    EXPECT_EQ(taps, 1) << "all else can be used at once";
    game.run(FRAMES_PER_SECOND + 1);
    game.tap(cross);
    EXPECT_EQ(taps, 2);
}

TEST_F(WindowTest, WhatAnotherFingerHoldsBeneathItIsLetGo) {
    window->removeSelf();
    int taps = 0;
    const auto sign = game.stage.add<TouchArea>();
    sign->onTouch([&game = game, &taps, sign = sign.get()](const Touch& touch) {
        if (touch.isBegan()) game.stage.setFocus(touch.id, sign->shared_from_this());
        if (touch.isEnded()) ++taps;
        return true;
    });
    game.tap(SCREEN_CENTRE);
    EXPECT_EQ(taps, 1);
    game.stage.touch(Touch::Phase::Began, 1, SCREEN_CENTRE);
    game.stage.add<Notice>(game);
    game.stage.touch(Touch::Phase::Ended, 1, SCREEN_CENTRE);
    EXPECT_EQ(taps, 1);
}

TEST_F(WindowTest, OnceClosingItTakesNoAnswerAndRemovedEarlyItGivesNone) {
    const auto answer = [] { ADD_FAILURE(); };
    Callback late = window->whileOpen.guard(answer);
    window->closed.connect(answer);
    window->close();
    late();
    window->removeSelf();
    game.run(30);
}

TEST_F(WindowTest, UnlockingAButtonThatIsNotLockedKeepsThePress) {
    int clicks = 0;
    const auto button = window->body->add<BtnNew>(game, Caption{}, [&] { ++clicks; });
    game.stage.touch(Touch::Phase::Began, 0, SCREEN_CENTRE);
    button->lock(false);
    game.stage.touch(Touch::Phase::Ended, 0, SCREEN_CENTRE);
    EXPECT_EQ(clicks, 1);
}

TEST_F(WindowTest, OnlyTheTopmostShowsItsWayOutAndBannersWaitUntilAllHaveClosed) {
    int banners = 0;
    game.shared<BannerQueue>().add(game, [&] {
        ++banners;
        return nullptr;
    });
    const auto upper = game.stage.add<Notice>(game);
    EXPECT_FALSE(window->exit->isVisible);
    upper->close();
    EXPECT_TRUE(window->exit->isVisible);
    game.run(30);
    EXPECT_EQ(banners, 0);
    window->removeSelf();
    game.run(2);
    EXPECT_EQ(banners, 1);
}

TEST_F(WindowTest, OnAPhoneItIsLargerAndStillFits) {
    for (const float height : {300.F, 500.F, 600.F, 700.F}) {
        const auto sized = game.stage.add<Notice>(game, height);
        game.resize(ScreenGeometry::of(1366, 768));
        game.run(30);
        const Rect small = sized->body->contentBounds();
        game.resize(ScreenGeometry::of(1600, 720));
        const Rect large = sized->body->contentBounds();
        EXPECT_GE(large.height(), small.height());
        EXPECT_TRUE(height > 600 || large.height() > small.height() * 1.05F) << height;
        EXPECT_TRUE(height > 600 || game.screen.visible().contains(large)) << height;
    }
}

TEST_F(WindowTest, GoesWithTheScreenThatItWasOpenedOver) {
    game.screenScope.clear();
    EXPECT_TRUE(window->isRemoved());
}

}  // namespace
}  // namespace ravel
