/*
 * Steps the clocks by hand and compares what timers, tweens and signals have done by then with
 * exact step numbers. The timers are started through a Scope, which owns them and stops them when
 * it ends; run() moves the clocks on. The last test needs no clock: it shows how the layers of a
 * value add up or hide each other.
 */
#include "engine/Layered.h"
#include "support/TestStage.h"

namespace ravel {
namespace {

using testing::ElementsAre;
using Clocks = TestStage;

TEST_F(Clocks, AfterWaitsForTheWholeTimeAndEveryKeepsItsInterval) {
    using StartTimer = std::function<void(Scope&, const Callback&)>;
    const auto after = [](Duration time) -> StartTimer {
        return [time](Scope& owner, const Callback& fire) { owner.after(time, fire); };
    };
    const auto every = [](Duration time) -> StartTimer {
        return [time](Scope& owner, const Callback& fire) { owner.every(time, fire); };
    };
    const auto eachStep = [](Duration time) -> StartTimer {
        return [time](Scope& owner, const Callback& fire) {
            owner.eachStep(time, [fire](Step) { fire(); });
        };
    };
    using StepsWhenFired = std::vector<int>;
    // In ticks or frames, after() lets the whole number pass and fires in the next step, so
    // ticks(2) gives 3. Milliseconds are elapsed time, at 30 steps a second: 100 ms are over in
    // step 3, but 101 ms only in step 4. Multiples of 50 ms fall due after 1.5, 3, 4.5 and 6
    // steps, rounded up to whole ones.
    const std::vector<std::pair<StartTimer, StepsWhenFired>> cases{
        {after(ticks(0)), {1}},
        {after(ticks(-3)), {1}},
        {after(ticks(2)), {3}},
        {after(frames(5)), {6}},
        {after(ms(0)), {1}},
        {after(ms(100)), {3}},
        {after(ms(101)), {4}},
        {every(ticks(3)), {3, 6}},
        {every(ms(50)), {2, 3, 5, 6}},
        {eachStep(ticks(3)), {1, 2, 3}},
        {eachStep(ticks(0)), {1, 2, 3, 4, 5, 6, 7}},
    };
    for (const auto& [start, expected] : cases) {
        Scope timerScope(scope);
        StepsWhenFired fired;
        int step = 0;  // read by the callback
        start(timerScope, [&] { fired.push_back(step); });
        for (step = 1; step <= 7; ++step) run(1);
        EXPECT_EQ(fired, expected);
    }
}

TEST_F(Clocks, TimersChangedDuringAStepTakeEffectSafely) {
    std::string heard;
    Handle second;
    scope.after(ticks(0), [&] {
        second.cancel();
        scope.after(ticks(0), [&] { heard += "new "; });
    });
    second = scope.after(ticks(0), [&] { heard += "cancelled "; });
    // This is due in all three steps, but may log one error only, and must not keep the timer
    // after it from running.
    scope.every(ticks(1), [] { throw std::runtime_error("broken"); });
    scope.after(ticks(0), [&] { heard += "last "; });
    run(3);
    EXPECT_EQ(heard, "last new ");
    EXPECT_EQ(log.errorCount(), 1);
}

TEST_F(Clocks, OnlyTicksStopWithTheirClock) {
    const auto node = stage->add<Group>();
    scope.tween(node, ticks(3), {.x = 30});
    scope.tween(node, ms(100), {.y = 30});
    // The clock of the ticks stands still, so x stays 0, while three frames make up the 100 ms for
    // y.
    for (int i = 0; i < 3; ++i) frameClock.step();
    EXPECT_EQ(node->position(), (Vec2{0, 30}));
}

TEST_F(Clocks, ADelayedTweenStartsWhereItsObjectIsByThenAndFinishesEvenIfThatIsRemoved) {
    const auto node = stage->add<Group>();
    bool isDone = false;
    scope.tween(node, ticks(4), {.x = 100}, {.delay = 2}).then([&] { isDone = true; });
    node->x = 20;
    run(4);
    // After 2 ticks of delay, 2 of the 4 ticks have passed: half the way from 20 to 100.
    EXPECT_FLOAT_EQ(node->x, 60);
    node->removeSelf();
    run(2);
    EXPECT_TRUE(isDone);
}

TEST_F(Clocks, AnEndingScopeStopsAndRemovesAllThatItOwns) {
    Signal<> signal;
    Hold hold;
    int calls = 0;
    Scope outer(scope);
    Scope inner(outer);
    const auto node = inner.own(stage->add<Group>());
    inner.every(ticks(1), [&] { ++calls; });
    signal.connect(inner, [&] { ++calls; });
    inner.keep(hold.take());
    auto lateAnswer = inner.whileActive([&] { ++calls; });

    outer.end();
    // The scope has ended with its outer one, so a timer started in it now must not fire either.
    inner.after(ticks(0), [&] { ++calls; });
    run(2);
    signal.emit();
    lateAnswer();
    EXPECT_EQ(calls, 0);
    EXPECT_TRUE(node->isRemoved());
    EXPECT_FALSE(hold.isHeld());
}

TEST(Layered, LayersCanBeRemovedInAnyOrder) {
    // Only the addresses matter, as keys of the layers.
    const char slow = 0, sheep = 0, haste = 0;
    Layered<double> speed(4);
    std::vector<double> speeds;
    speed.add(&slow, -2);
    speed.set(&sheep, 0.5);
    speed.add(&haste, 0.25);
    for (const char* owner : {&slow, &sheep, &haste}) {
        speeds.push_back(speed);
        speed.remove(owner);
    }
    speeds.push_back(speed);
    // set() hides what lies below it, so 0.5 + 0.25 stays the same without slow. Without sheep it
    // is 4 + 0.25, and at last the base of 4.
    EXPECT_THAT(speeds, ElementsAre(0.75, 0.75, 4.25, 4));
}

}  // namespace
}  // namespace ravel
