/*
 * Sends touches and keys to a stage and compares the letters of the listeners that heard them.
 * Touches gives its objects one-letter names, and its touch() returns who was reached by finger 0.
 * RepeatedTaps puts an old box 'a' at the bottom and taps on it in series, to see which taps still
 * count after something above has appeared, got a price or been removed; the frames that run
 * between the taps decide this. The last tests move and remove nodes in the tree.
 */
#include "engine/Shape.h"
#include "support/TestStage.h"

namespace ravel {
namespace {

using Phase = Touch::Phase;

// What a listener does with a touch or key that it hears.
constexpr bool CONSUMES = true;
constexpr bool PASSES_ON = false;

struct Touches : TestStage {
    std::string heard;

    template <class N>
    Ref<N> listening(Ref<N> node, char name, bool consumes) {
        node->onTouch([this, name, consumes](const Touch&) {
            heard += name;
            return consumes;
        });
        return node;
    }
    // The box reaches 50 to each side of its place, which is its centre.
    Ref<Shape> box(Group& parent, char name, bool consumes) {
        return listening(parent.add<Shape>(Vec2{100, 100}, WHITE), name, consumes);
    }
    // Forgets what was heard before, so the result names the listeners of this one phase, in the
    // order in which they heard it.
    std::string touch(Phase phase, Vec2 point = {}) {
        heard.clear();
        stage->touch(phase, 0, point);
        return heard;
    }
};

TEST_F(Touches, GoFromTheTopmostObjectDownUntilOneConsumesThem) {
    box(*stage, 'x', CONSUMES);
    box(*stage, 't', CONSUMES);
    const auto group = listening(stage->add<Group>(), 'G', PASSES_ON);
    box(*group, 'a', PASSES_ON);
    box(*group, 'b', PASSES_ON)->alpha = 0.01F;
    box(*group, 'y', CONSUMES)->isVisible = false;
    box(*stage->add<Container>(Vec2{10, 10}), 'z', CONSUMES);
    // (30, 30) lies outside the small container, which cuts off z, and y is invisible. So b comes
    // first, though it is nearly transparent, then a, and the group after its children. t consumes
    // the touch, so x hears nothing.
    EXPECT_EQ(touch(Phase::Began, {30, 30}), "baGt");
}

TEST_F(Touches, BesideSmallControlsGoToTheNearest) {
    const auto control = [this](Vec2 place, float size, char name) {
        const auto node =
            listening(stage->addAt<Shape>(place, Vec2{size, size}, WHITE), name, CONSUMES);
        node->isControl = true;
    };
    listening(stage->add<TouchArea>(), 'f', CONSUMES);
    control({0, 0}, 20, 'a');
    control({50, 0}, 20, 'b');
    control({300, 0}, 200, 'L');
    control({300, 0}, 20, 's');
    control({600, 0}, 20, 'u');
    stage->addAt<Shape>({600, 0}, Vec2{100, 100}, WHITE)->swallowTouches();
    // Small controls reach about 30 beyond their edge: 39 is 29 below the edge of a, 41 is 31
    // below it. Between a and b the border is halfway, at 25. At 330 the finger is on L, but s is
    // only 20 away and wins; at 350 it is 40 away. u gets nothing, as the last shape covers it.
    const std::pair<Vec2, const char*> cases[]{
        {{0, 39}, "a"}, {{0, 41}, "f"},  {{24, 0}, "a"},  {{26, 0}, "b"},
        {{41, 0}, "b"}, {{330, 0}, "s"}, {{350, 0}, "L"}, {{610, 20}, ""},
    };
    for (const auto& [point, reached] : cases) {
        EXPECT_EQ(touch(Phase::Began, point), reached) << point.x << ", " << point.y;
        stage->cancelTouches();
    }
}

TEST_F(Touches, InTheCornersOfALargeRoundControlGoToWhatIsBelow) {
    listening(stage->add<TouchArea>(), 'f', CONSUMES);
    const auto sign = listening(stage->add<Group>(), 's', CONSUMES);
    sign->isControl = true;
    sign->add<TouchArea>(60.F);
    // (42, 42) is 59.4 from the centre, within the radius of 60, while (44, -44) is 62.2 away.
    for (const auto& [point, reached] : {std::pair{Vec2{42, 42}, "s"}, {Vec2{44, -44}, "f"}}) {
        EXPECT_EQ(touch(Phase::Began, point), reached) << point.x;
        stage->cancelTouches();
    }
}

TEST_F(Touches, StayWithTheFocusedObjectUntilItIsRemoved) {
    listening(stage->add<TouchArea>(), 'g', CONSUMES);
    const auto held = box(*stage, 'h', CONSUMES);
    touch(Phase::Began);
    stage->setFocus(0, held);
    EXPECT_EQ(touch(Phase::Moved, {500, 500}), "h");
    held->removeSelf();
    EXPECT_EQ(touch(Phase::Ended), "g");
}

TEST_F(Touches, AreCancelledByALock) {
    int taps = 0;
    stage->add<TouchArea>()->onTap([&] { ++taps; });
    touch(Phase::Began);
    Token lock = stage->lockTouches();
    touch(Phase::Began);
    lock.reset();
    // The lock has cancelled the first touch and kept out the second, so this end belongs to
    // neither.
    touch(Phase::Ended);
    EXPECT_EQ(taps, 0);
    touch(Phase::Began);
    touch(Phase::Ended, {19, 0});
    EXPECT_EQ(taps, 1);
}

TEST_F(Touches, CountForTheObjectWhereTheyBeganEvenIfTheThumbRolls) {
    int taps = 0, lifted = 0;
    const auto row = stage->add<Group>();
    const auto ware = row->add<Shape>(Vec2{100, 100}, WHITE);
    ware->onTap([&] { ++taps; });
    row->addAt<Shape>({101, 0}, Vec2{100, 100}, WHITE)->onRelease([&] { ++lifted; });
    const auto roll = [&](Vec2 from, Vec2 to, Vec2 rowTo = {}) {
        touch(Phase::Began, from);
        touch(Phase::Moved, to);
        row->setPosition(rowTo);
        touch(Phase::Ended, to);
        row->setPosition({});
    };
    roll({45, 0}, {60, 0});
    EXPECT_EQ(taps, 1) << "the finger rolled off its edge";
    roll({-45, 0}, {-45, 0}, {30, 0});
    EXPECT_EQ(taps, 2) << "the row has moved under the finger";
    // 25 is too far for a tap, and the neighbour hears nothing either, though the finger is lifted
    // above it.
    roll({45, 0}, {70, 0});
    EXPECT_EQ(taps, 2) << "that was no tap";
    EXPECT_EQ(lifted, 0);
    roll({60, 0}, {140, 0});
    EXPECT_EQ(lifted, 1);
}

TEST_F(Touches, OfTwoThumbsOnOneObjectAllCount) {
    int taps = 0;
    box(*stage, 'b', CONSUMES)->onTap([&] { ++taps; });
    stage->touch(Phase::Began, 0, {});
    // The new finger comes down before the other is lifted, so the box is held all the time. Three
    // fingers are lifted, which makes three taps.
    for (const int finger : {1, 0, 1}) {
        stage->touch(Phase::Began, finger, {});
        stage->touch(Phase::Ended, 1 - finger, {});
    }
    EXPECT_EQ(taps, 3);
}

/// Taps on one place. The box 'a' has been there for a while; the tests then put 'b' above it.
struct RepeatedTaps : Touches {
    // `old` is initialised before this body runs, so its box is 20 frames old when a test begins.
    RepeatedTaps() { run(20); }
    Ref<Shape> addPriced(char name) {
        const auto node = box(*stage, name, CONSUMES);
        node->isControl = true;
        node->setTapGuard(TapGuard::HastyPayment);
        return node;
    }
    struct Series {
        int times;
        int interval;  ///< frames after each tap
    };
    /// Returns the name of the box that got each tap, or '-'.
    std::string tap(Series taps, Vec2 place = {}) {
        std::string reached;
        for (int tap = 0; tap < taps.times; ++tap) {
            const std::string listeners = touch(Phase::Began, place) + touch(Phase::Ended, place);
            reached += listeners.empty() ? '-' : listeners[0];
            run(taps.interval);
        }
        return reached;
    }

    const Ref<Shape> old = box(*stage, 'a', CONSUMES);
};

TEST_F(RepeatedTaps, PayOnlyForWhatHasBeenStillAndFullyVisibleForAWhile) {
    const auto price = addPriced('b');
    // From the second on, each change first takes back the one before it, so that one reason at a
    // time holds the payment back. The result is '-' and not 'a', since the price still keeps the
    // tap from the box below.
    const std::pair<const char*, Callback> reasons[]{
        {"it still slides in", [&] { price->x = 70 - price->x; }},
        {"it still fades in",
         [&] {
             price->x = 0;
             price->alpha = 0.3F;
         }},
        {"its group still fades in",
         [&] {
             price->alpha = 1;
             stage->alpha = 0.3F;
         }},
        {"it has got another price",
         [&] {
             stage->alpha = 1;
             price->setTapGuard(TapGuard::HastyPayment);
         }},
    };
    for (const auto& [reason, change] : reasons) {
        for (int frame = 0; frame < 20; ++frame) {
            change();
            run(1);
        }
        EXPECT_EQ(tap({.times = 1, .interval = 0}), "-") << reason;
        run(Taps::REST + 1);
    }
    for (int frame = 0; frame < 20; ++frame) {
        // Jumps of 30 do no harm, unlike those of 70 above.
        price->x = 30 - price->x;
        run(1);
    }
    EXPECT_EQ(tap({.times = 1, .interval = 0}), "b")
        << "a row that follows a thumb may move a little";

    run(Taps::REST + 1);
    touch(Phase::Began, {});
    // The price now begins at x = 20, beside the finger, but keeps the touch that began on it.
    price->x += 70;
    run(1);
    EXPECT_EQ(touch(Phase::Ended, {}), "b") << "the row may move a little under a thumb that rolls";
}

TEST_F(RepeatedTaps, PressAFreeObjectAtOnceEvenInsideAPricedGroup) {
    const auto ware = stage->add<Group>();
    box(*ware, 'b', CONSUMES);
    ware->setTapGuard(TapGuard::HastyPayment);
    EXPECT_EQ(tap({.times = 1, .interval = 0}), "b");
}

TEST_F(RepeatedTaps, PressAPriceThatHasAppearedUnderThemOnlyAfterAWhile) {
    EXPECT_EQ(tap({.times = 2, .interval = 10}), "aa");
    addPriced('b');
    // Five taps are lost. The sixth comes 50 frames after the price appeared and pays, although
    // the taps have not paused.
    EXPECT_EQ(tap({.times = 6, .interval = 10}), "-----b");

    run(Taps::REST + 1);
    Token curtain = stage->lockTouches();
    // The price has been there for long, but taps against the lock make it wait anew, as if it had
    // appeared when the lock went.
    EXPECT_EQ(tap({.times = 2, .interval = 10}), "--");
    curtain.reset();
    EXPECT_EQ(tap({.times = 6, .interval = 10}), "-----b") << "the price appeared with the screen";
}

TEST_F(RepeatedTaps, PayRightAfterANearMiss) {
    addPriced('b');
    // Here the price is old enough, and a tap that has hit nothing doesn't hold back the next one.
    run(20);
    EXPECT_EQ(tap({.times = 1, .interval = 6}, {60, 0}) + tap({.times = 1, .interval = 6}, {45, 0}),
              "-b");
}

TEST_F(RepeatedTaps, PayOnceUntilThePlayerPauses) {
    const auto price = addPriced('b');
    // At half its height the button ends at y = 25, so a tap at 35 is just below it.
    price->yScale = 0.5F;
    run(20);
    EXPECT_EQ(tap({.times = 12, .interval = 15}), "b-----------");
    for (const float y : {0.F, 35.F}) {  // on the button, or just beside it
        run(Taps::REST);
        EXPECT_EQ(tap({.times = 1, .interval = 10}, {-45, y}), "b") << y;
        EXPECT_EQ(tap({.times = 6, .interval = 10}, {45, 0}), "------")
            << "the player goes on tapping at its other end";
    }
}

TEST_F(RepeatedTaps, PayOnceHoweverFarTheThumbRollsAndHoweverManyThumbsTap) {
    int paid = 0;
    const auto price = addPriced('b');
    price->onTap([&] { ++paid; });
    // Above, a roll of 25 was too far for a tap. With this slip even 29 still counts, so the guard
    // alone keeps the price from being paid again.
    price->slip = SLIP;
    for (const float roll : {0.F, 21.F, 29.F}) {
        run(Taps::REST + 1);
        paid = 0;
        for (int tap = 0; tap < 4; ++tap) {
            touch(Phase::Began);
            touch(Phase::Ended, {roll, 0});
            run(10);
        }
        EXPECT_EQ(paid, 1) << "rolled by " << roll;
    }
    run(Taps::REST);
    for (const Phase phase : {Phase::Began, Phase::Ended}) {
        for (const int thumb : {0, 1}) stage->touch(phase, thumb, {});
    }
    // One payment is left from the last roll, so the two thumbs together have added one.
    EXPECT_EQ(paid, 2);
}

TEST_F(RepeatedTaps, PayNothingOnAControlThatTheyHavePressedBeforeItGotItsPrice) {
    const auto portrait = stage->add<Shape>(Vec2{100, 100}, WHITE);
    portrait->isControl = true;
    portrait->onTouch([&](const Touch& touch) {
        heard += 'p';
        stage->setFocus(touch.id, portrait);
        return true;
    });
    EXPECT_EQ(tap({.times = 1, .interval = 10}), "p");
    portrait->setTapGuard(TapGuard::HastyPayment);
    // These taps go on for 120 frames, far longer than a new price needs. They don't count because
    // the series began on this same control, until the player pauses.
    EXPECT_EQ(tap({.times = 12, .interval = 10}), "------------");
    run(Taps::REST);
    EXPECT_EQ(tap({.times = 1, .interval = 1}), "p");
}

TEST_F(RepeatedTaps, ReachNothingForAWhileAfterTheirObjectIsRemoved) {
    const auto above = box(*stage, 'b', CONSUMES);
    above->onTap([&] {
        stage->spendTaps();
        above->removeSelf();
    });
    // The first tap removes the box. Those 12, 24 and 36 frames later are lost, and the one after
    // 48 frames reaches the box below.
    EXPECT_EQ(tap({.times = 5, .interval = 12}), "b---a");
    EXPECT_EQ(touch(Phase::Began), "a");
}

TEST_F(RepeatedTaps, ReachAScrollingFieldAgainOnceTheyAreSlower) {
    const auto field = listening(stage->add<Group>(), 'f', CONSUMES);
    field->isScrolling = true;
    field->add<TouchArea>();
    const auto above = box(*stage, 'b', CONSUMES);
    above->onTap([&] {
        stage->spendTaps();
        above->removeSelf();
    });
    // The last tap comes 10 frames after the one before it instead of 6. That is enough for a
    // scrolling field, though only 28 frames have passed since the first tap.
    EXPECT_EQ(tap({.times = 3, .interval = 6}) + tap({.times = 2, .interval = 10}), "b---f");
    box(*field, 'c', CONSUMES);
    EXPECT_EQ(tap({.times = 1, .interval = 10}), "-")
        << "the box is in the field, but isn't the field itself";
}

TEST_F(RepeatedTaps, StillReachTheButtonsBesideARemovedOne) {
    const auto small = [this](Vec2 place, char name) {
        const auto button = stage->addAt<Shape>(place, Vec2{30, 30}, WHITE);
        listening(button, name, CONSUMES);
        button->isControl = true;
        return button;
    };
    const auto tapAt = [this](Vec2 place) {
        return touch(Phase::Began, place) + touch(Phase::Ended, place);
    };
    small({35, 0}, 'n');
    const auto above = small({0, 0}, 'b');
    above->onTap([&] {
        stage->spendTaps();
        above->removeSelf();
        small({0, 0}, 'u');
    });
    EXPECT_EQ(tapAt({}), "bb");
    EXPECT_EQ(tapAt({10, 0}), "") << "this button has only appeared since";
    EXPECT_EQ(tapAt({0, -20}), "") << "the finger is still meant for the removed button";
    for (int tap = 0; tap < 2; ++tap) {
        EXPECT_EQ(tapAt({}), "") << "taps there still reach nothing";
        // n begins at x = 20, so this tap is on it. It is not held back, and it doesn't free the
        // place beside it either.
        EXPECT_EQ(tapAt({22, 0}), "nn");
    }
}

TEST_F(RepeatedTaps, AreLostIfTheirObjectIsRemovedBeforeTheFingerIsLifted) {
    const auto above = box(*stage, 'b', CONSUMES);
    above->onTouch([&](const Touch&) {
        stage->spendTaps();
        above->removeSelf();
        return true;
    });
    EXPECT_EQ(touch(Phase::Began), "b");
    // The rest of this touch must not fall to the old box below, as it does in the test with the
    // focus, where spendTaps() isn't called.
    EXPECT_EQ(touch(Phase::Moved, {10, 0}), "");
    EXPECT_EQ(touch(Phase::Ended), "");
}

TEST_F(RepeatedTaps, CancelTheTouchOfAnotherFingerOnTheSameObject) {
    std::string told;
    old->onTouch([&](const Touch& touch) {
        if (touch.id == 0) stage->setFocus(0, old);
        if (touch.id == 0 && touch.isOver()) told += touch.isEnded() ? "ended" : "cancelled";
        if (touch.id == 1) stage->spendTaps();
        return true;
    });
    stage->touch(Phase::Began, 0, {});
    stage->touch(Phase::Moved, 0, {45, 0});
    // This finger spends the taps, which cancels the touch of the first one. The end of that touch
    // must not be told as well.
    stage->touch(Phase::Began, 1, {});
    stage->touch(Phase::Ended, 0, {45, 0});
    EXPECT_EQ(told, "cancelled");
}

TEST_F(RepeatedTaps, OnWhatCannotBeUndoneCountOnlyOnceItHasBeenVisible) {
    box(*stage, 'w', CONSUMES)->setTapGuard(TapGuard::Unseen);
    Token curtain = stage->lockTouches();
    run(30);
    curtain.reset();
    EXPECT_EQ(touch(Phase::Began), "") << "the object couldn't be touched behind the curtain";
    run(Taps::NOTICE);
    EXPECT_EQ(touch(Phase::Ended), "") << "this touch began too early";
    EXPECT_EQ(tap({.times = 1, .interval = 1}), "w");
}

TEST_F(Touches, KeysGoToTheTopmostObject) {
    const auto addListener = [this](Group& parent, char name, bool consumes) {
        const auto group = parent.add<Group>();
        group->onKey([this, name, consumes](const Key&) {
            heard += name;
            return consumes;
        });
        return group;
    };
    const auto press = [this] {
        heard.clear();
        stage->key({});
        return heard;
    };
    const auto older = addListener(*stage, 'o', CONSUMES);
    const auto newer = addListener(*stage, 'n', CONSUMES);
    addListener(*newer, 'c', PASSES_ON);
    addListener(*stage, 'h', CONSUMES)->isVisible = false;
    // h is invisible. c passes the key on to its parent n, which consumes it before it gets to o.
    EXPECT_EQ(press(), "cn");
    older->toFront();
    EXPECT_EQ(press(), "o");
    older->removeSelf();
    EXPECT_EQ(press(), "cn");
}

using Tree = TestStage;

TEST_F(Tree, AnObjectKeepsItsPlaceOnTheScreenWhenItMovesToAnotherGroup) {
    const auto from = stage->addAt<Group>({100, 50});
    from->rotation = 30;
    from->xScale = -1;
    const auto to = stage->addAt<Group>({-20, 400});
    to->setScale(2);
    const auto node = from->addAt<Group>({10, 20});
    // A point beside the origin shows whether the turn, the mirroring and the size are kept as
    // well, not just the place.
    const Vec2 before = node->localToContent({7, 3});
    node->moveTo(*to);
    EXPECT_LT(dist2(node->localToContent({7, 3}), before), 1e-4);
}

TEST_F(Tree, RemovalReachesChildrenAndFreesListenersThatHoldTheirObject) {
    const auto group = stage->add<Group>();
    auto child = group->add<Group>();
    int notices = 0;
    // The listener holds the child to which it belongs. This circle would keep both alive, so the
    // removal has to drop the listener.
    child->onRemoved([&notices, child] { ++notices; });
    const std::weak_ptr<Node> watched = child;
    child = nullptr;
    group->removeSelf();
    // A second removal must not bring a second notice.
    group->removeSelf();
    EXPECT_EQ(notices, 1);
    EXPECT_TRUE(watched.expired());
}

}  // namespace
}  // namespace ravel
