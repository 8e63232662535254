// Scripts as coroutines. A function that returns Task can `co_await` a duration, a tween, another
// task, or any Wait. `Scope::start` runs it. When the scope ends, the task is destroyed with its
// local variables (if it is just running, at its next wait).
//
//     Task entrance(Scope& scope, Ref<Node> boss) {
//         co_await ticks(60);
//         co_await scope.tween(boss, ticks(20), {.y = 300}, {.ease = Ease::outBack});
//     }
//
// Write tasks as functions that take their arguments by value. Don't use capturing lambdas: they
// are destroyed at the first wait, with everything they have captured.
#pragma once

#include <coroutine>
#include <exception>
#include <utility>

#include "engine/Signal.h"

namespace ravel {

/// Something that a task can wait for. `begin` gets a scope that lasts until the wait is over, and
/// has to make sure that `done` is called, now or later.
class Wait {
public:
    using Begin = std::function<void(Scope& waiting, const Callback& done)>;

    explicit Wait(Begin begin) : begin_(std::move(begin)) {}
    /// The same time as with `Scope::after`.
    Wait(Duration duration);  // NOLINT(google-explicit-constructor)
    /// Waits until a tween, timer or task has ended. If it was cancelled, the task continues a tick
    /// later: a script must not hang because the figure that it moves was removed.
    Wait(const Handle& handle);  // NOLINT(google-explicit-constructor)

    void begin(Scope& waiting, const Callback& done) const { begin_(waiting, done); }

private:
    Begin begin_;
};

/// Waits until the signal is emitted.
template <class... Args>
Wait emitted(Signal<Args...>& signal) {
    return Wait([&signal](Scope& waiting, const Callback& done) {
        signal.connect(waiting, [done](Args...) { done(); });
    });
}

/// Waits until `condition` is true. It is checked at once and then after every period.
Wait until(std::function<bool()> condition, Duration period = ticks(1));

struct FirstOf {
    std::vector<Wait> waits;
};

/// `co_await firstOf(a, b)` waits for whichever ends first, and returns its index.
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

    /// `co_await` of a `Wait` or of `firstOf`. It creates a scope for the wait.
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

    /// `co_await` of a duration. This type and `Following` are the most frequent waits, so they
    /// save the cost of a scope.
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

    /// At the end of a task, continues the task that has called it.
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
