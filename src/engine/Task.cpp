/*
 * Drives scripts: a `TaskRun` owns the outermost task and resumes whichever nested coroutine is
 * waiting. Awaiters reach the run through the promise and leave a callback in a scope that hands
 * the coroutine back to `TaskRun::resume`. Called tasks share their caller's run, and control
 * passes straight between them. When it returns to `resume`, the task is destroyed if the run has
 * ended, or the run is finished if the outermost task is done.
 */
#include "engine/Task.h"

#include "engine/Log.h"

namespace ravel {
namespace {

void follow(const Handle& handle, Scope& waiting, const Callback& done) {
    if (!handle.isActive()) return done();
    handle.then(waiting.whileActive(done));
    // Continues a tick later, because the code that cancels the activity may cancel the waiting
    // task next.
    handle.ifCancelled(waiting.whileActive([&waiting, done] { waiting.after(ticks(0), done); }));
}

}  // namespace

/// A running task, including the tasks that it has called.
class TaskRun final : public Activity, public std::enable_shared_from_this<TaskRun> {
public:
    TaskRun(Scope& scope, Task task)
        : waits(scope.ticks_, scope.frames_), log_(scope.frames_.log()), task_(std::move(task)) {
        task_->coroutine_.promise().run = this;
    }

    void begin() {
        if (task_) resume(task_->coroutine_);
    }

    void resume(Task::Coroutine coroutine) {
        // Keeps the run alive if the script drops the last other reference to it.
        const auto self = shared_from_this();
        isRunning_ = true;
        coroutine.resume();
        isRunning_ = false;
        if (isOver()) return task_.reset();
        if (!task_->coroutine_.done()) return;

        // Copied first, because ending the run can destroy the promise that holds it.
        const std::exception_ptr problem = task_->coroutine_.promise().problem;
        if (!problem) return finish();
        cancel();
        log_.runSafely("timer", [&] { std::rethrow_exception(problem); });
    }

    Scope waits;

private:
    void onOver() override {
        waits.end();
        // A coroutine can't be destroyed while it executes, so in that case `resume` does it after
        // control returns.
        if (!isRunning_) task_.reset();
    }

    Log& log_;
    std::optional<Task> task_;
    bool isRunning_ = false;
};

Handle Scope::start(Task task) {
    const auto run = std::make_shared<TaskRun>(*this, std::move(task));
    Handle handle = hold(run);
    run->begin();
    return handle;
}

bool Task::Waiting::await_suspend(Coroutine coroutine) {
    TaskRun& run = *coroutine.promise().run;
    if (run.isOver()) return true;

    scope_ = std::make_unique<Scope>(run.waits);
    for (int i = 0; i < static_cast<int>(waits_.size()) && first_ < 0; ++i) {
        waits_[i].begin(*scope_, scope_->whileActive([this, &run, coroutine, i] {
            first_ = i;
            scope_->end();
            // Must come last, since resuming may destroy the coroutine frame that contains this
            // awaiter. During the loop above, `isSuspended_` is still false, so a wait that is
            // over at once only sets `first_`: if the second of two is, `co_await` continues
            // directly with 1.
            if (isSuspended_) run.resume(coroutine);
        }));
    }
    isSuspended_ = first_ < 0 || run.isOver();
    return isSuspended_;
}

void Task::Resting::await_suspend(Coroutine coroutine) const {
    TaskRun& run = *coroutine.promise().run;
    run.waits.after(duration, [&run, coroutine] { run.resume(coroutine); });
}

bool Task::Following::await_suspend(Coroutine coroutine) const {
    TaskRun& run = *coroutine.promise().run;
    // Checked here because `follow` would call `done` at once and resume a coroutine that is still
    // suspending. If the run is over, it stays suspended, to be destroyed.
    if (!followed.isActive()) return run.isOver();
    follow(followed, run.waits, [&run, coroutine] { run.resume(coroutine); });
    return true;
}

Task::Coroutine Task::Calling::await_suspend(Coroutine caller) const {
    callee.promise().run = caller.promise().run;
    callee.promise().caller = caller;
    return callee;
}

void Task::Calling::await_resume() const {
    if (callee.promise().problem) std::rethrow_exception(callee.promise().problem);
}

std::coroutine_handle<> Task::Returning::await_suspend(Coroutine coroutine) noexcept {
    const promise_type& promise = coroutine.promise();
    // Without a caller to continue, control goes back to `resume`.
    if (promise.caller && !promise.run->isOver()) return promise.caller;
    return std::noop_coroutine();
}

Wait::Wait(Duration duration)
    : begin_([duration](Scope& waiting, const Callback& done) { waiting.after(duration, done); }) {}

Wait::Wait(const Handle& handle)
    : begin_([handle](Scope& waiting, const Callback& done) { follow(handle, waiting, done); }) {}

Wait until(std::function<bool()> condition, Duration period) {
    return Wait([condition = std::move(condition), period](Scope& waiting, const Callback& done) {
        if (condition()) return done();
        waiting.every(period, [condition, done] {
            if (condition()) done();
        });
    });
}

}  // namespace ravel
