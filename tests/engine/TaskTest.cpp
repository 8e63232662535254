/*
 * Runs coroutine tasks in a Scope and lets the stage's clock drive them through run(). The
 * coroutines note in a diary string how far they have come, and the tests compare it after a
 * number of ticks, so a missing or surplus word shows where a task stopped. The tasks get plain
 * pointers to locals of the test, which must therefore live until the task has ended or its scope
 * has gone.
 */
#include "engine/Animation.h"
#include "engine/Task.h"
#include "support/TestStage.h"

namespace ravel {
namespace {

using Tasks = TestStage;

Task nap(std::string* diary, int length) {
    co_await ticks(length);
    *diary += "woke ";
}

Task day(Scope* scope, std::string* diary, Signal<>* bell, Ref<Node> node) {
    co_await nap(diary, 1);
    co_await scope->tween(node, ticks(2), {.x = 10}, {.ease = Ease::outBack});
    *diary += "moved ";
    // The result is the place of the wait that ended first, counted from 0: 1 is the bell, 0 the
    // hundred ticks.
    const int first = co_await firstOf(ticks(100), emitted(*bell));
    *diary += first == 1 ? "rung" : "late";
}

TEST_F(Tasks, GoOnAfterNapsTweensAndSignalsAndLeaveNoTimer) {
    std::string diary;
    Signal<> bell;
    const Handle task = scope.start(day(&scope, &diary, &bell, stage->add<Group>()));
    run(3);
    EXPECT_EQ(diary, "woke ");
    run(1);
    bell.emit();
    // No tick passes after emit(), so the signal itself resumes the task. The hundred ticks that
    // lost must give up their timer too, or the count below would not be 0.
    EXPECT_EQ(diary, "woke moved rung");
    EXPECT_FALSE(task.isActive());
    EXPECT_EQ(tickClock.timerCount(), 0);
}

// The token lies in the coroutine's frame, so it stays held until that frame is freed.
Task holdToken([[maybe_unused]] Token token, Callback midway, std::string* diary) {
    co_await ticks(0);
    midway();
    co_await nap(diary, 0);
}

TEST_F(Tasks, AreFreedWithTheirScopeEvenFromInside) {
    for (const bool isFromInside : {false, true}) {
        Hold hold;
        std::string diary;
        auto taskScope = std::make_unique<Scope>(scope);
        // The callback destroys the scope while its task is still running. If the task went on
        // after that, nap() would add "woke " to the diary.
        taskScope->start(holdToken(hold.take(), [&] { taskScope.reset(); }, &diary));
        if (!isFromInside) taskScope.reset();
        run(5);
        EXPECT_FALSE(hold.isHeld());
        EXPECT_EQ(diary, "");
    }
}

Task caller(std::string* diary) {
    // The exception leaves the inner task through this co_await and ends the caller as well, yet
    // it is logged once, not once per task.
    co_await holdToken(nullptr, [] { throw std::runtime_error("broken"); }, diary);
    *diary += "went on";
}

TEST_F(Tasks, ThatThrowAreLoggedAndEnd) {
    std::string diary;
    scope.start(caller(&diary));
    run(5);
    EXPECT_EQ(diary, "");
    EXPECT_EQ(log.errorCount(), 1);
}

struct Clip final : Animation {
    using Animation::restart;
    Rect localBounds() const override { return {}; }
    void draw(DrawList&, const Paint&) const override {}
};

Task watching(Ref<Clip> clip, int* endsSeen) {
    co_await clipEnd(clip);
    ++*endsSeen;
}

TEST_F(Tasks, SeeTheEndOfAClipEvenIfAnEarlierListenerRestartsIt) {
    const auto clip = stage->add<Clip>();
    clip->restart(10);
    clip->play();
    int endsSeen = 0;
    // This listener has to be added first: the clip is then already running again when the others
    // are told of its end. The 2 below is one from the second listener and one from the task.
    clip->atEnd([&] { clip->restart(50); });
    clip->atEnd([&] { ++endsSeen; });
    scope.start(watching(clip, &endsSeen));
    run(7);
    EXPECT_EQ(endsSeen, 0);
    run(1);
    EXPECT_EQ(endsSeen, 2);
}

struct Line {
    std::string text{};
    std::function<void()> after{};
};

// Takes the line by value, because the text is read a tick after the call and must lie in this
// task's own frame.
Task say(Line line, std::string* diary) {
    co_await ticks(1);
    *diary += line.text;
}

Task conversation(std::string* diary) {
    co_await say({.text = "A line too long to be kept inside the string itself. "}, diary);
    co_await say({.text = "Another, for whoever listens at the other end."}, diary);
}

TEST_F(Tasks, MayAwaitATaskWithTemporaryArguments) {
    std::string diary;
    scope.start(conversation(&diary));
    run(10);
    EXPECT_TRUE(diary.ends_with("the other end."));
}

Task duel(Handle blow, std::string* diary) {
    co_await blow;
    *diary += "went on";
}

TEST_F(Tasks, GoOnWhenWhatTheyAwaitIsCancelledUnlessTheyEndToo) {
    for (const bool endsToo : {false, true}) {
        std::string diary;
        Scope fight(scope), boss(scope);
        fight.start(duel(boss.tween(stage->add<Group>(), ticks(100), {.x = 10}), &diary));
        run(3);
        boss.end();
        // The task hasn't gone on inside boss.end(), or the diary would already be filled here and
        // ending its own scope would come too late.
        if (endsToo) fight.end();
        run(3);
        EXPECT_EQ(diary, endsToo ? "" : "went on");
    }
}

}  // namespace
}  // namespace ravel
