// Scripts that read like their timelines. A function that returns Task may `co_await` a duration,
// a tween, another task, or any Wait; `Scope::start` runs it, and the scope's end frees it and its
// locals (at its next wait, if it is running just then).
//
//     Task entrance(Scope& scope, Ref<Node> boss) {
//         co_await ticks(60);
//         co_await scope.tween(boss, ticks(20), {.y = 300}, {.ease = Ease::outBack});
//     }
//
// Tasks are functions that take values, never capturing lambdas: the lambda is gone after the
// first wait.
#pragma once

#include <coroutine>
#include <exception>
#include <utility>

#include "engine/Signal.h"

namespace ravel {

/// Something to wait for: given a scope that lasts as long as the waiting, it sees to it that
/// `done` is called, perhaps at once.
class Wait {
public:
    using Begin = std::function<void(Scope& waiting, const Callback& done)>;

    explicit Wait(Begin begin) : begin_(std::move(begin)) {}
    /// As long as `Scope::after` takes.
    Wait(Duration duration);  // NOLINT(google-explicit-constructor)
    /// Until a tween, timer or task has run to its end, or the tick after it was cancelled: a
    /// script must not stand for ever because the figure that it was moving has been removed.
    Wait(const Handle& handle);  // NOLINT(google-explicit-constructor)

    void begin(Scope& waiting, const Callback& done) const { begin_(waiting, done); }

private:
    Begin begin_;
};

/// Until the signal is emitted.
template <class... Args>
Wait emitted(Signal<Args...>& signal) {
    return Wait([&signal](Scope& waiting, const Callback& done) {
        signal.connect(waiting, [done](Args...) { done(); });
    });
}

/// Until `condition` holds; it is asked at once and then after every period.
Wait until(std::function<bool()> condition, Duration period = ticks(1));

struct FirstOf {
    std::vector<Wait> waits;
};

/// `co_await firstOf(a, b)` waits for the first of several and answers its place, from 0.
template <class... Waits>
FirstOf firstOf(Waits... waits) {
    FirstOf first;
    (first.waits.emplace_back(std::move(waits)), ...);
    return first;
}

class TaskRun;

class [[nodiscard]] Task {
public:
    struct promise_type;
    using Coroutine = std::coroutine_handle<promise_type>;

    /// `co_await` of a `Wait` or of `firstOf`, in a scope of its own.
    class Waiting {
    public:
        explicit Waiting(std::vector<Wait> waits) : waits_(std::move(waits)) {}
        static bool await_ready() { return false; }
        bool await_suspend(Coroutine coroutine);
        int await_resume() const { return first_; }

    private:
        std::vector<Wait> waits_;
        std::unique_ptr<Scope> scope_;
        int first_ = -1;
        bool isSuspended_ = false;
    };

    /// `co_await` of a duration. This and the next are most of all waits, so they do without a
    /// scope of their own.
    struct Resting {
        Duration duration;
        static bool await_ready() { return false; }
        void await_suspend(Coroutine coroutine) const;
        static void await_resume() {}
    };

    /// `co_await` of a handle.
    struct Following {
        Handle followed;
        static bool await_ready() { return false; }
        bool await_suspend(Coroutine coroutine) const;
        static void await_resume() {}
    };

    /// `co_await` of another task.
    struct Calling {
        Coroutine callee;
        static bool await_ready() { return false; }
        Coroutine await_suspend(Coroutine caller) const;
        void await_resume() const;
    };

    /// The end of a task, which goes on with its caller.
    struct Returning {
        static bool await_ready() noexcept { return false; }
        static std::coroutine_handle<> await_suspend(Coroutine coroutine) noexcept;
        static void await_resume() noexcept {}
    };

    struct promise_type {
        Task get_return_object() { return Task(Coroutine::from_promise(*this)); }
        static std::suspend_always initial_suspend() { return {}; }
        static Returning final_suspend() noexcept { return {}; }
        static void return_void() {}
        void unhandled_exception() { problem = std::current_exception(); }

        static Resting await_transform(Duration duration) { return {duration}; }
        static Following await_transform(Handle handle) { return {std::move(handle)}; }
        static Waiting await_transform(const Wait& wait) { return Waiting({wait}); }
        static Waiting await_transform(FirstOf first) { return Waiting(std::move(first.waits)); }
        static Calling await_transform(const Task& task) { return {task.coroutine_}; }

        TaskRun* run = nullptr;
        Coroutine caller;
        std::exception_ptr problem;
    };

    Task(Task&& other) noexcept : coroutine_(std::exchange(other.coroutine_, nullptr)) {}
    ~Task() {
        if (coroutine_) coroutine_.destroy();
    }

private:
    friend class TaskRun;
    explicit Task(Coroutine coroutine) : coroutine_(coroutine) {}

    Coroutine coroutine_;
};

}  // namespace ravel
