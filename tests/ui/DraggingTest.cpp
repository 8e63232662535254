/*
 * Drives simulated fingers and the mouse wheel over a zoomable view and a scrolling strip, and
 * checks where these come to rest and whether a touch counts as a tap. `press`, `move` and `lift`
 * play one finger frame by frame; the derived fixtures add the view or the strip together with an
 * object that counts its taps. Since a glide goes on after `lift`, the tests run further frames
 * before they measure. Expected places follow from the step per frame, the number of frames and
 * the size of the content.
 */
#include "support/TestGame.h"
#include "ui/BtnNew.h"
#include "ui/HeroStrip.h"
#include "ui/PinchZoom.h"
#include "ui/Scroller.h"

namespace ravel {
namespace {

using Phase = Touch::Phase;

struct Dragging : testing::Test {
    void press() { game.stage.touch(Phase::Began, 0, finger = SCREEN_CENTRE); }
    // Splits the way of each frame into equal reports, then runs the frame: 60 units in 32 reports
    // are 32 steps of 1.875. With {} as the way, the finger rests but still reports.
    void move(Vec2 perFrame, int frames, int reportsPerFrame = 1) {
        for (; frames > 0; --frames) {
            for (int i = 0; i < reportsPerFrame; ++i) {
                finger += perFrame / static_cast<float>(reportsPerFrame);
                game.stage.touch(Phase::Moved, 0, finger);
            }
            game.run(1);
        }
    }
    // Runs no frame, so a test can measure the state at the very moment of lifting.
    void lift(Phase how = Phase::Ended) { game.stage.touch(how, 0, finger); }

    TestGame game;
    Vec2 finger;
    int taps = 0;
};

struct Panning : Dragging {
    Panning() {
        zoom.lookAt(MIDDLE, 0.5F);
        zoom.addListener(scope, *view->addAt<TouchArea>(MIDDLE, 200.F), [this] { ++taps; });
        zoom.relay.connect([this](const Touch& touch) { lastRelayed = touch.phase; });
    }

    // Measures only the way covered after the finger has gone, since `x` is read before `lift`.
    float glideAfterLifting(Phase how = Phase::Ended) {
        const float x = view->x;
        lift(how);
        game.run(100);
        return view->x - x;
    }

    static constexpr Vec2 MIDDLE{4000, 4000};
    // `scope` and `view` must stay above `zoom`: members are initialized in the order of their
    // declaration, and `zoom` takes both.
    Scope scope{game.scope};
    Ref<Group> view = game.stage.add<Group>();
    PinchZoom zoom{game, scope, view, {.content = {0, 0, 8000, 8000}}};
    Phase lastRelayed = Phase::Began;
};

TEST_F(Panning, AFlingGlidesEquallyFarHoweverOftenTheDeviceReports) {
    for (const int reports : {1, 32}) {
        press();
        move({60, 0}, 3, reports);
        move({20, 0}, 1, reports);  // only the speed of the last frame counts
        // With 32 reports the last frame consists of steps of 0.625. A speed taken from the last
        // report instead of the whole frame would make the second glide far shorter than the
        // first.
        EXPECT_NEAR(glideAfterLifting(), 172, 5) << reports;
    }
}

TEST_F(Panning, NothingGlidesAfterAPauseOrACancelledTouch) {
    press();
    move({20, 0}, 4);
    // Five frames without a report are enough for the finger's speed to be forgotten. The
    // cancelled touch below has no such pause and still must not glide.
    game.run(5);
    EXPECT_EQ(glideAfterLifting(), 0);
    press();
    move({20, 0}, 4);
    EXPECT_EQ(glideAfterLifting(Phase::Cancelled), 0);
}

TEST(FinishedBattle, StillFillsAWindowThatIsMadeWider) {
    TestGame game;
    Scope battle(game.scope);
    const Ref<Group> field = game.stage.add<Group>();
    const Rect painted = game.screen.visible();
    const PinchZoom zoom(game, battle, field, {.content = painted});
    // The view has to follow the new window size even though the scope it was made with has ended.
    battle.end();
    game.resize(ScreenGeometry::of(1600, 720));
    const Rect shown = field->contentTransform() * painted;
    EXPECT_LE(shown.left, game.screen.left());
    EXPECT_GE(shown.right, game.screen.right());
}

TEST_F(Panning, AWobblyTapReachesItsObjectButASlowDragDoesNot) {
    press();
    // 12 units in all still pass for a tap, while the 40 units below are a drag although each step
    // is only 1. So it is the whole way that counts, not the speed.
    move({6, 0}, 2);
    EXPECT_EQ(glideAfterLifting(), 0);
    EXPECT_EQ(taps, 1);

    press();
    move({1, 0}, 40);
    lift();
    EXPECT_EQ(lastRelayed, Phase::Cancelled);
    // This place is off the object: the tap is relayed as ended, but `taps` stays at 1.
    game.tap({20, 20});
    EXPECT_EQ(lastRelayed, Phase::Ended);
    EXPECT_EQ(taps, 1);
}

TEST_F(Panning, ATapThatStopsAGlideOpensNothing) {
    for (const float speed : {40.F, 4.F}) {
        press();
        move({speed, 0}, 4);
        lift();
        game.run(2);
        game.tap(view->localToContent(MIDDLE));
        // At a speed of 40 the tap only stops the view; at 4 the view is so slow that the tap also
        // reaches the object. The limit of 6 merely tells these two rounds apart.
        const bool isAlmostStill = speed < 6;
        EXPECT_EQ(taps, isAlmostStill ? 1 : 0) << speed;

        taps = 0;
        game.tap(view->localToContent(MIDDLE));
        EXPECT_EQ(taps, 1) << "the view no longer moves";
        taps = 0;
    }
}

TEST_F(Panning, AScenesCloseUpMayExceedThePlayersLargestZoom) {
    zoom.glideTo(scope, MIDDLE, 3, ms(100));
    game.run(5);
    EXPECT_EQ(view->xScale, 3);
    game.stage.wheel({.point = SCREEN_CENTRE, .notches = 1});
    // One notch brings the scale from 3 back to 1, the largest that a player can reach, instead of
    // going on from 3.
    EXPECT_EQ(view->xScale, 1);
}

TEST_F(Panning, APinchKeepsThePlaceUnderTheFingersAndIsNoTap) {
    press();
    game.stage.touch(Phase::Began, 1, finger);
    for (const float way : {100.F, 150.F}) game.stage.touch(Phase::Moved, 1, finger + Vec2{way, 0});
    // The fingers are 100 apart after the first move and 150 after the second, so the scale grows
    // from 0.5 to 0.5 * 150 / 100 = 0.75. Their midpoint is then 75 to the right of the first
    // finger, and the view has moved with it.
    EXPECT_FLOAT_EQ(view->xScale, 0.75F);
    // Both fingers began at the same point, so the first move only panned the view.
    EXPECT_NEAR(view->localToContent(MIDDLE).x, finger.x + 75, 0.1);
    game.stage.touch(Phase::Moved, 1, finger + Vec2{400, 0});
    // A distance of 400 would give a scale of 2, which is cut to the limit of 1.
    EXPECT_EQ(view->xScale, 1);
    game.stage.touch(Phase::Ended, 1, finger + Vec2{400, 0});
    EXPECT_EQ(glideAfterLifting(), 0);
    EXPECT_EQ(taps, 0);
}

// The window is 400 wide and the content 2000 long, so offsets run from 0 to 1600. One button
// fills the whole strip; the frames at the end of the constructor let it begin to accept taps.
struct Scrolling : Dragging {
    Scrolling() {
        strip->setLength(2000);
        strip->content->add<BtnNew>(game, [this] { ++taps; })
            ->add<TouchArea>(Rect{0, 0, 2000, 100});
        game.run(Taps::NOTICE + 1);
    }

    Ref<Scroller> strip = game.stage.addAt<Scroller>(SCREEN_CENTRE, game, Vec2{400, 100}, Axis::X);
};

TEST_F(Scrolling, ATapClicksUnlessItDragsOrStopsAGlide) {
    game.tap(SCREEN_CENTRE);
    EXPECT_EQ(taps, 1);
    press();
    move({-12, 0}, 2);
    EXPECT_FLOAT_EQ(strip->offset(), 24);
    lift();
    game.run(4);
    // About 9.34: the drag's 12 units per frame, slowed three times by the factor 0.92. Catching
    // the strip lets one more step of this size through.
    const float speed = 12 * std::pow(0.92F, 3.F);
    const float offsetWhenCaught = strip->offset();
    EXPECT_GT(offsetWhenCaught, 50);
    game.tap(SCREEN_CENTRE);
    game.run(30);
    EXPECT_NEAR(strip->offset(), offsetWhenCaught + speed, 0.1)
        << "the strip moves on for one frame";
    EXPECT_EQ(taps, 1);
}

TEST_F(Dragging, TheRowOfHeroesHidesPortraitsOfWhichOnlyTheEdgeIsInside) {
    const float rightMargin = game.screen.GWS - 90 - 6 * 120;  // room for six, as on a tablet
    game.stage.addAt<HeroStrip>({GW / 2, 0}, game, rightMargin)->addIcon("seventh");
    game.run(60);
    game.stage.touch(Phase::Began, 0, finger = {GW / 2, 70});
    move({-12, 0}, 2);
    // The resting finger takes away the speed, so exactly 24 units of drag remain. That is a fifth
    // of the 120 reckoned for a portrait, and the seventh peeps in only that far.
    move({}, 10);
    lift();
    game.run(10);
    EXPECT_FLOAT_EQ(game.stage.find("Hero3")->alpha, 1);
    const float alpha = game.stage.find("seventh")->alpha;
    EXPECT_TRUE(alpha > 0 && alpha < 0.2F) << alpha;
}

TEST_F(Scrolling, AProductInAFlungRowCanBeBoughtAsSoonAsTheRowIsSlow) {
    strip->content->removeChildren();
    // The products adjoin without gaps, so one of them lies under the centre wherever the strip
    // stops.
    for (float x = 0; x < 2000; x += 200) {
        const auto product = strip->content->addAt<BtnNew>({x, 0}, game, [this] { ++taps; });
        product->add<TouchArea>(Rect{0, 0, 200, 100});
        product->setTapGuard(TapGuard::HastyPayment);
    }
    for (float speed = 10; speed < 200; speed += 10) {
        strip->jumpTo(0);
        game.run(Taps::REST + 1);
        press();
        move({-speed, 0}, 4);
        lift();
        int slowFrames = 0;
        // Counts slow frames in a row: a single frame with a step of 1 or more starts the count
        // again.
        while (slowFrames < 3) {  // a single slow frame may just be a turn at its end
            const float before = strip->offset();
            game.run(1);
            const bool isSlow = std::abs(strip->offset() - before) < 1;
            slowFrames = isSlow ? slowFrames + 1 : 0;
        }
        game.tap(SCREEN_CENTRE);
        EXPECT_EQ(taps, 1) << speed;
        taps = 0;
    }
}

TEST_F(Scrolling, ASecondTapHitsTheItemThatTheFirstHasRevealed) {
    constexpr float WIDTH = 130;
    strip->content->removeChildren();
    std::vector<int> chosen;
    for (int item = 0; item < 15; ++item) {
        const float left = WIDTH * static_cast<float>(item);
        strip->content->add<TouchArea>(Rect{left, 0, left + WIDTH, 100})->onTap([&, item, left] {
            chosen.push_back(item);
            strip->reveal(left + WIDTH / 2, WIDTH);
        });
    }
    for (float x = -190; x < 200; x += 20) {
        strip->jumpTo(1000);
        game.run(Taps::REST + 1);
        chosen.clear();
        for (int tap = 0; tap < 2; ++tap) {
            game.tap(SCREEN_CENTRE + Vec2{x, 0});
            game.run(30);
        }
        ASSERT_EQ(chosen.size(), 2) << x;
        // Revealing must move the strip no further than needed. At x = -190 the finger is 10 units
        // inside the window, over 1010, which is item 7 (910 to 1040). An offset of 910 shows it
        // whole and keeps it under the finger at 920; centring it would put item 6 there.
        EXPECT_EQ(chosen[0], chosen[1]) << x;
        const float left = WIDTH * static_cast<float>(chosen[0]) - strip->offset();
        EXPECT_TRUE(left > -1 && left + WIDTH < 401) << "the whole item is visible";
    }
}

TEST_F(Scrolling, ItCanBePulledBeyondBothEndsAndReturnsToThem) {
    press();
    move({30, 0}, 10);
    const float pulled = strip->offset();
    EXPECT_LT(pulled, -100);
    // The finger has moved 300 units, but the strip resists beyond its end and follows only part
    // of the way.
    EXPECT_GT(pulled, -300);
    game.run(5);  // the finger rests
    const float held = strip->offset();
    lift();
    game.run(1);
    // Once released, the strip covers a tenth of the remaining way back in each frame.
    EXPECT_NEAR(strip->offset(), 0.9F * held, 0.1);
    game.run(200);
    EXPECT_NEAR(strip->offset(), 20, 20) << "the strip returns to its end, and drifts on a little";

    press();
    move({-200, 0}, 3);
    lift();
    constexpr float END = 1600;
    float offset = strip->offset(), fastestDrift = 0;
    for (int frame = 0; frame < 300; ++frame) {
        const float before = offset;
        offset = strip->offset();
        const float pullOfTheEnd = 0.1F * (before - END);
        // What is left of a step back after the pull is taken off. From 1700 to 1687 the strip
        // moves 13, the pull accounts for 10, and the drift is 3. Steps outwards give negative
        // values, which `std::max` drops.
        const float drift = before - offset - pullOfTheEnd;
        if (offset > END) fastestDrift = std::max(fastestDrift, drift);
        game.run(1);
    }
    EXPECT_NEAR(fastestDrift, 2.9, 0.15);
    EXPECT_NEAR(offset, 1580, 20);
}

TEST_F(Scrolling, EitherEndCanBePulledIntoTheWindowAndStaysThere) {
    strip->pullIn = 150;
    const auto pullTo = [this](float step, float end) {
        press();
        move({step, 0}, 9);
        move({step, 0}, 9);
        lift();
        game.run(200);
        EXPECT_NEAR(strip->offset(), end, 40)
            << "the strip returns to its end, and drifts on a little";
    };
    pullTo(60, -150);
    // The length is the same as before, yet announcing it as changed brings the strip back from
    // -150 to 0.
    strip->changeLength(2000);
    game.run(60);
    EXPECT_EQ(strip->offset(), 0) << "new content fills the window";
    pullTo(-200, 1600 + 150);
    strip->jumpTo(0);
    EXPECT_EQ(strip->offset(), 0) << "only a finger can pull an end into the window";
    strip->setLength(200);  // the content fills only half of the strip
    pullTo(60, 0);
}

TEST_F(Scrolling, WithHardEndsItStopsAtThemAtOnceAndGlidesFurther) {
    strip->isElastic = false;
    press();
    move({30, 0}, 5);
    EXPECT_EQ(strip->offset(), 0);
    lift();
    press();
    move({-20, 0}, 5);
    lift();
    game.run(100);
    // The drag makes 100. A glide that loses 4 % of its speed per frame, from 20 down to 2, adds
    // (20 - 2) / 0.04 = 450, so the strip stops near 550.
    EXPECT_NEAR(strip->offset(), 100 + (20 - 2) / 0.04, 40);
    const float place = strip->offset();
    press();
    move({-20, 0}, 5);
    lift(Phase::Cancelled);
    game.run(10);
    // Only the drag of 5 * 20 counts, because a cancelled touch leaves no glide.
    EXPECT_FLOAT_EQ(strip->offset(), place + 100);
    press();
    move({-200, 0}, 9);
    lift();
    game.run(2);
    EXPECT_EQ(strip->offset(), 1600);
    game.run(Taps::NOTICE + 1);
    game.tap(SCREEN_CENTRE);
    EXPECT_EQ(taps, 1) << "the strip stands still";
}

TEST_F(Scrolling, BeyondAHardEndItWaitsForTheFingerToComeBack) {
    strip->isElastic = false;
    press();
    move({30, 0}, 5);
    // The finger went 150 units past the end and now merely returns to where it left the strip
    // behind. Only its next 60 units move the strip.
    move({-30, 0}, 5);
    EXPECT_EQ(strip->offset(), 0);
    move({-30, 0}, 2);
    EXPECT_FLOAT_EQ(strip->offset(), 60);
}

TEST_F(Scrolling, ContentThatFitsIsCentredOnRequestAndReturnsThere) {
    strip->isCentred = true;
    strip->setLength(100);
    // Half of the spare room, as a negative offset: (100 - 400) / 2 = -150.
    EXPECT_EQ(strip->offset(), -150);
    press();
    move({30, 0}, 5);
    EXPECT_LT(strip->offset(), -180);
    lift();
    game.run(200);
    EXPECT_EQ(strip->offset(), -150);
    strip->changeLength(2000);
    game.run(40);
    EXPECT_EQ(strip->offset(), 0);
}

TEST_F(Scrolling, ADraggingFingerEndsAGlide) {
    strip->content->children().front()->onTouch([this](const Touch& touch) {
        if (touch.isBegan()) strip->glideTo(1000);
        return false;
    });
    press();
    move({12, 0}, 1);
    // A single step of 12 is not yet a drag, so the glide started by the touch is still under way.
    // The second step takes hold of the strip.
    EXPECT_GT(strip->offset(), 0);
    move({12, 0}, 1);
    const float offsetWhenCaught = strip->offset();
    move({-12, 0}, 5);
    // The finger's 60 units decide, give or take about one step. A glide still running would carry
    // the strip on towards 1000.
    EXPECT_NEAR(strip->offset(), offsetWhenCaught + 60, 13);
}

/// A lesson that points at something calls `reveal` in every frame.
TEST_F(Scrolling, ItFollowsOnlyTheFingerThatHoldsIt) {
    press();
    game.scope.every(frames(1), [this] { strip->reveal(1900, 100); });
    for (int pull = 1; pull <= 5; ++pull) {
        move({-12, 0}, 1);
        move({}, 2);  // the finger rests meanwhile
        EXPECT_FLOAT_EQ(strip->offset(), 12 * static_cast<float>(pull));
    }
    lift();
    game.run(60);
    // The revealed piece reaches from 1850 to 1950, so its right edge comes into the window at
    // 1950 - 400 = 1550.
    EXPECT_GE(strip->offset(), 1549) << "without the finger, `reveal` may move it";
}

TEST_F(Scrolling, ASlideTakesItsTimeAndATapStopsItWithoutPressingAnything) {
    strip->slideTo(2000, frames(60));
    game.run(15);
    // A quarter of the time has passed, but far less than a quarter of the way: the slide starts
    // gently. Its target of 2000 is cut to the end at 1600.
    EXPECT_LT(strip->offset(), 100);
    game.run(46);
    EXPECT_EQ(strip->offset(), 1600);
    strip->slideTo(0, frames(60));
    game.run(30);
    const float offsetWhenCaught = strip->offset();
    EXPECT_NEAR(offsetWhenCaught, 800, 200);
    game.tap(SCREEN_CENTRE);
    game.run(60);
    EXPECT_EQ(strip->offset(), offsetWhenCaught);
    EXPECT_EQ(taps, 0);
}

TEST_F(Scrolling, TheWheelEndsAGlide) {
    strip->jumpTo(1000);
    game.run(30);
    press();
    move({60, 0}, 4);
    lift();
    // The glide was heading for 0. If it survived the wheel, it would pull the strip away from
    // 1600 again.
    game.stage.wheel({SCREEN_CENTRE, -50});
    game.run(200);
    EXPECT_EQ(strip->offset(), 1600);
}

TEST_F(Scrolling, TheWheelWorksOnlyOverItAndStopsAtTheEnd) {
    strip->pullIn = 300;  // allowed only for fingers
    game.stage.wheel({{20, 20}, -1});
    game.run(40);
    EXPECT_EQ(strip->offset(), 0);
    game.stage.wheel({SCREEN_CENTRE, -50});
    game.run(40);
    EXPECT_EQ(strip->offset(), 1600);
}

}  // namespace
}  // namespace ravel
