/*
 * Tests windows: what closes them, which sounds they make, how they share touches with what lies
 * below, and how they fit the screen. Small window classes inside the tests choose the behaviour
 * under test. Opening and closing take some frames, so most tests run the game before they touch a
 * window or expect it to be removed. Several tests tap quickly at one place while a window comes
 * or goes, since such taps are meant for what was there before.
 */
#include "support/SoundingGame.h"
#include "ui/Window.h"

namespace ravel {
namespace {

// Closes when a finger is lifted beside it, wherever that finger went down.
struct Notice final : Window {
    explicit Notice(Game& game, float height = 300)
        : Window(game, {400, height}, "Notice"), closeButton(addCloseButton()) {
        closeOnTouchBeside(Beside::Lifted);
    }

    // Public so that tests can find where the cross is and whether it is visible.
    const Ref<BtnNew> closeButton;
};

struct WindowTest : testing::Test {
    // Runs after the members are initialised, so these frames belong to the opening of the window.
    // Tests then begin with one that takes touches.
    WindowTest() { game.run(30); }

    TestGame game;
    Ref<Notice> window = game.stage.add<Notice>(game);
};

TEST_F(WindowTest, AFingerLiftedBesideItClosesItAndItIsRemovedBeforeItReportsThat) {
    int calls = 0;
    window->closed.connect([&] {
        ++calls;
        EXPECT_TRUE(window->isRemoved());
    });
    game.tap(SCREEN_CENTRE);
    EXPECT_FALSE(window->isClosing());
    game.stage.touch(Touch::Phase::Began, 0, SCREEN_CENTRE);
    // The window is 400 wide, so 300 from the centre is 100 beyond its edge.
    game.stage.touch(Touch::Phase::Ended, 0, SCREEN_CENTRE + Vec2{300, 0});
    game.run(30);
    EXPECT_EQ(calls, 1);
}

TEST_F(WindowTest, EachWindowChoosesWhichTouchesBesideItCloseIt) {
    struct Shy final : Window {
        Shy(Game& game, Beside touched, float band) : Window(game, {400, 300}, "Shy") {
            closeOnTouchBeside(touched, band);
        }
    };
    window->removeSelf();
    const float left = GW / 2 - 200;  // edge of the window's parchment
    // Touched closes at once if the finger goes down beside the window, and otherwise when it is
    // lifted there. Lifted looks only at the end, and Tapped needs both ends beside it and close
    // together. The band is how far from the screen's edge a touch counts: with 50, x = 49 closes
    // and 51 doesn't, while with 0 only a touch off the screen does.
    const struct {
        Beside touched;
        float band, from, to;
        bool whenTouched, whenLifted;
    } cases[]{
        {Beside::Touched, GW, 100, 100, true, true},
        {Beside::Touched, GW, left + 50, 100, false, true},
        {Beside::Touched, 50, 49, 49, true, true},
        {Beside::Touched, 50, 51, 51, false, false},
        {Beside::Lifted, GW, 100, 100, false, true},
        {Beside::Lifted, GW, left + 50, 100, false, true},
        {Beside::Lifted, 100, 300, 95, false, true},
        {Beside::Lifted, 100, 105, 105, false, false},
        {Beside::Tapped, GW, 100, 100, false, true},
        {Beside::Tapped, GW, 100, 150, false, false},
        {Beside::Tapped, GW, left + 5, left - 5, false, false},
        {Beside::Tapped, 100, 95, 95, false, true},
        {Beside::Tapped, 0, GW + 5, GW + 5, false, true},
        {Beside::Tapped, 0, 5, 5, false, false},
    };
    for (const auto& [touched, band, from, to, whenTouched, whenLifted] : cases) {
        const auto shy = game.stage.add<Shy>(game, touched, band);
        game.run(30);
        game.stage.touch(Touch::Phase::Began, 0, {from, GH / 2});
        EXPECT_EQ(shy->isClosing(), whenTouched) << from << " to " << to;
        game.stage.touch(Touch::Phase::Ended, 0, {to, GH / 2});
        EXPECT_EQ(shy->isClosing(), whenLifted) << from << " to " << to;
        shy->removeSelf();
    }
}

TEST_F(WindowTest, ACancelledTouchClosesNothing) {
    struct Eager final : Window {
        explicit Eager(Game& game) : Window(game, {400, 300}) {
            closeOnTouchBeside(Beside::Touched);
        }
    };
    const auto eager = game.stage.add<Eager>(game);
    game.run(30);
    game.stage.touch(Touch::Phase::Began, 0, SCREEN_CENTRE);
    // The touch is cancelled beside the window, where lifting the finger would have closed it.
    game.stage.touch(Touch::Phase::Cancelled, 0, {100, 100});
    EXPECT_FALSE(eager->isClosing());
}

using SoundingWindows = SoundingGame;

TEST_F(SoundingWindows, PlayTheirSoundsAsTheyOpenAndClose) {
    struct Heard final : Window {
        Heard(Game& game, const Opening& opening) : Window(game, {400, 300}, {}, opening) {}
    };
    using enum Opening::Way;
    const std::string on = "ui_window_on", off = "ui_window_off";
    using Sounds = std::vector<std::string>;
    // The lists are all that a window has played so far: when it is added, 15 frames later, when
    // it begins to close, and when it is gone. With the backdrop first, the opening sound comes
    // later, and hasGone adds one at the end.
    const struct {
        Opening opening;
        Sounds atOnce, soon, closing, gone;
    } cases[]{
        {{}, {on}, {on}, {on, off}, {on, off}},
        {{.isBackdropFirst = true, .backdrop = 300, .sounds = {.hasGone = off}},
         {},
         {on},
         {on, off},
         {on, off, off}},
        {{.way = Stands}, {on}, {on}, {on, off}, {on, off}},
        {{.way = Fades, .sounds = SILENT}, {}, {}, {}, {}},
    };
    for (const auto& [opening, atOnce, soon, closing, gone] : cases) {
        // Remembers how many sounds there were before this window, so those of earlier cases are
        // left out.
        const auto heard = [this, before = audio.plays.size()] {
            // Kept in a variable because both iterators must come from the same vector.
            const Sounds all = audio.started();
            return Sounds(all.begin() + static_cast<std::ptrdiff_t>(before), all.end());
        };
        const auto window = game.stage.add<Heard>(game, opening);
        EXPECT_EQ(heard(), atOnce);
        game.run(15);
        EXPECT_EQ(heard(), soon);
        window->close();
        EXPECT_EQ(heard(), closing);
        // Without an animation the window is removed within close() itself; the others need more
        // frames.
        EXPECT_EQ(window->isRemoved(), opening.way == Stands);
        game.run(30);
        EXPECT_TRUE(window->isRemoved());
        EXPECT_EQ(heard(), gone);
    }
}

TEST_F(SoundingWindows, PlayNoOpeningSoundIfTheyAreClosedBeforeIt) {
    struct Late final : Window {
        explicit Late(Game& game) : Window(game, {400, 300}, {}, {.isBackdropFirst = true}) {}
    };
    // Closed before its delayed opening sound, which must then be dropped instead of following the
    // closing one.
    game.stage.add<Late>(game)->close();
    game.run(60);
    EXPECT_EQ(audio.started(), std::vector<std::string>{"ui_window_off"});
}

TEST_F(WindowTest, ASecondTapOnItsCrossDoesNotReachWhatIsBelow) {
    int taps = 0;
    const auto beneath = game.stage.add<TouchArea>();
    beneath->onTap([&] { ++taps; });
    beneath->toBack();
    game.run(30);
    const Vec2 cross = window->closeButton->localToContent({});
    // The second tap hits the same place when the window is gone. It must be swallowed there for a
    // while, though not elsewhere, and after a second the place works again.
    game.tap(cross);
    waitFor(game, "it to close", [this] { return window->isRemoved(); });
    game.tap(cross);
    EXPECT_EQ(taps, 0);
    game.tap(SCREEN_CENTRE);
    EXPECT_EQ(taps, 1) << "everywhere else taps work at once";
    game.run(FRAMES_PER_SECOND + 1);
    game.tap(cross);
    EXPECT_EQ(taps, 2);
}

TEST_F(WindowTest, DrummingThatOpensItDoesNotCloseIt) {
    window->removeSelf();
    const auto door = game.stage.add<TouchArea>();
    Ref<Notice> opened;
    door->onTap([&] { opened = game.stage.add<Notice>(game); });
    // The cross lies 16 units inside the upper right corner of a window of 400 by 300: 200 - 16 =
    // 184 and 16 - 150 = -134.
    const Vec2 cross = SCREEN_CENTRE + Vec2{184, -134}, beside{100, 100};
    for (const Vec2 place : {beside, cross}) {
        // The first tap opens the window, and the next four hit it while it is new. Only a tap
        // after a pause may close it.
        for (int tap = 0; tap < 5; ++tap) {
            game.tap(place);
            game.run(6);
        }
        EXPECT_FALSE(opened->isClosing());
        game.run(Taps::REST + 1);
        game.tap(place);
        EXPECT_TRUE(opened->isClosing());
        opened->removeSelf();
    }
}

TEST_F(WindowTest, OpeningItCancelsTheTouchOfAnotherFingerBelow) {
    window->removeSelf();
    int taps = 0;
    const auto sign = game.stage.add<TouchArea>();
    // Holds a plain pointer, since a shared one inside the node's own callback would keep the node
    // alive for good. The focus brings the end of the touch here, so only cancelling it can keep
    // taps at 1.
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

TEST_F(WindowTest, DrummingThatClosesItBuysNothingBelow) {
    int bought = 0;
    const auto price =
        game.stage.addAt<BtnNew>(SCREEN_CENTRE, game, gemPrice(1000), [&] { ++bought; });
    price->toBack();
    // One finger presses the centre every 6 frames, where the price lies below the window, and
    // another taps the cross at frame 12. The drumming goes on after the window has gone and must
    // not buy until it has paused.
    for (int frame = 0; frame < 60; frame += 6) {
        if (frame == 12) game.tap(window->closeButton->localToContent({}));
        game.stage.touch(Touch::Phase::Began, 1, SCREEN_CENTRE);
        game.run(3);
        game.stage.touch(Touch::Phase::Ended, 1, SCREEN_CENTRE);
        game.run(3);
    }
    EXPECT_TRUE(window->isRemoved());
    EXPECT_EQ(bought, 0);
    game.run(Taps::REST + 1);
    game.tap(SCREEN_CENTRE);
    EXPECT_EQ(bought, 1);
}

TEST_F(WindowTest, ClosingItCancelsTheTouchOfAnotherFingerInIt) {
    int bought = 0;
    const auto price = window->body->add<BtnNew>(game, gemPrice(1000), [&] { ++bought; });
    // The first round buys, which proves that the button works. In the second the window begins to
    // close while the finger is down, so bought stays 1.
    for (const bool isClosed : {false, true}) {
        game.run(Taps::REST + Taps::NOTICE);
        const Vec2 place = price->localToContent({});
        game.stage.touch(Touch::Phase::Began, 1, place);
        if (isClosed) game.tap(window->closeButton->localToContent({}));
        game.stage.touch(Touch::Phase::Ended, 1, place);
        EXPECT_EQ(bought, 1) << isClosed;
    }
}

TEST_F(WindowTest, AClosingWindowIgnoresAnswersAndReportsNothingIfItIsRemovedEarly) {
    const auto answer = [] { ADD_FAILURE(); };
    // Wrapped so that it does nothing once the window is closing, for answers that arrive late.
    Callback lateAnswer = window->whileOpen.whileActive(answer);
    window->closed.connect(answer);
    window->close();
    lateAnswer();
    // Removed in the middle of closing, so the signal that it has closed must not be sent either.
    window->removeSelf();
    game.run(30);
}

TEST_F(WindowTest, UnlockingAButtonThatIsNotLockedKeepsThePress) {
    int clicks = 0;
    const auto button = window->body->add<BtnNew>(game, Caption{}, [&] { ++clicks; });
    game.run(Taps::NOTICE + 1);
    game.stage.touch(Touch::Phase::Began, 0, SCREEN_CENTRE);
    // Must not reset the button, or the press that has begun would be lost.
    button->lock(false);
    game.stage.touch(Touch::Phase::Ended, 0, SCREEN_CENTRE);
    EXPECT_EQ(clicks, 1);
}

TEST_F(WindowTest, OnlyTheTopmostShowsItsCloseButton) {
    const auto upper = game.stage.add<Notice>(game);
    EXPECT_FALSE(window->closeButton->isVisible);
    // The lower window's cross returns as soon as the upper one begins to close, not when it is
    // removed.
    upper->close();
    EXPECT_TRUE(window->closeButton->isVisible);
}

TEST_F(WindowTest, OnAPhoneItIsLargerAndStillFits) {
    // Up to 600 the window must grow by more than 5 % on the wider screen and still fit. At 700 it
    // need only not shrink.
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

TEST_F(WindowTest, IsRemovedWithTheScreenBelowIt) {
    // No close() is involved: the end of the screen's scope removes the window at once.
    game.screenScope.clear();
    EXPECT_TRUE(window->isRemoved());
}

}  // namespace
}  // namespace ravel
