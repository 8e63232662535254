// Owns everything that was started in it: timers, tweens, listeners, tasks, tokens, display objects
// and other scopes. When the scope ends, all of it is cancelled and removed, newest first.
// Callbacks may therefore capture anything that lives at least as long as the scope.
#pragma once

#include <optional>

#include "engine/Clock.h"
#include "engine/Ease.h"

namespace ravel {

class Node;
class Task;

template <class T>
using Ref = std::shared_ptr<T>;

/// The fields of a display object that a tween changes. Fields without a value stay as they are.
struct Props {
    std::optional<float> x{}, y{};
    std::optional<float> scale{};  ///< both axes
    std::optional<float> xScale{}, yScale{}, rotation{}, alpha{};
    std::optional<float> saturation{}, brightness{}, exposure{}, sepia{};
};

/// How a tween runs.
struct Motion {
    static constexpr int FOR_EVER = -1;

    Ease ease = Ease::linear;
    int delay = 0;  ///< in the unit of the tween's duration
    int runs = 1;
    bool isPingPong = false;  ///< every second run goes backwards
};

/// Argument of the callbacks that run in every step.
struct Step {
    int time;  ///< counted from 1
    bool isEnded;
};

class Scope {
public:
    Scope(Clock& ticks, Clock& frames);
    /// Uses the clocks of `parent`, and ends when `parent` ends.
    explicit Scope(Scope& parent);
    /// Uses the given clock for ticks, for example that of a battle, and the clock of `parent` for
    /// frames. Ends when `parent` ends.
    Scope(Scope& parent, Clock& ticks);
    Scope(const Scope&) = delete;
    Scope& operator=(const Scope&) = delete;
    ~Scope() { end(); }

    /// Cancels and removes everything in the scope. Anything that is started in it afterwards is
    /// cancelled at once.
    void end();
    /// Cancels and removes everything in the scope, which can then be used again.
    void clear();
    bool isEnded() const;

    // ---- time

    /// Calls back once. With n ticks or frames this happens in step n + 1 (for 0 or less, in the
    /// next step); with milliseconds, in the first frame after that time.
    Handle after(Duration delay, Callback callback);
    /// Calls back each time the period has passed: for 3 ticks in steps 3, 6, 9 and so on.
    Handle every(Duration period, Callback callback);
    /// Calls back in steps 1 to n, or without end if n is 0.
    Handle eachStep(Duration length, std::function<void(Step)> callback);

    // ---- motion

    /// Calls `apply` in steps 1 to n with the eased progress. The last value is exactly 1, or 0
    /// after a run backwards.
    Handle animate(Duration length, std::function<void(float share)> apply, Motion motion = {});
    /// Like `animate` above, but belongs to `node`: the tween keeps the node alive, and
    /// `Node::stopTweens` cancels it.
    Handle animate(const Ref<Node>& node, Duration length, std::function<void(float share)> apply,
                   Motion motion = {});
    /// Changes the fields to the values in `to`, beginning with the values that they have after the
    /// delay. If the object is removed, the tween still runs to its end, unless it is endless.
    /// `Node::stopTweens` cancels all tweens of an object.
    Handle tween(const Ref<Node>& node, Duration length, const Props& to, Motion motion = {});
    /// Sets the fields to `from` at once and then moves them back to their current values.
    Handle tweenFrom(const Ref<Node>& node, Duration length, const Props& from, Motion motion = {});
    /// Adds `by` to the fields, divided over the steps. Other code may change the same fields
    /// meanwhile, for example to shake or move the object.
    Handle tweenBy(const Ref<Node>& node, Duration length, const Props& by, Motion motion = {});

    // ---- tasks, objects and tokens

    /// Runs the task until its first wait. The task continues each time its current wait has ended.
    Handle start(Task task);

    /// Removes the object from the display when the scope ends.
    template <class N>
    Ref<N> own(Ref<N> node) {
        ownNode(node);
        return node;
    }
    /// Keeps a token or another object alive until the scope ends or the handle is cancelled.
    Handle keep(std::shared_ptr<void> object);
    void onEnd(Callback callback);

    /// Wraps a callback for answers that may arrive late. The wrapped callback does nothing if the
    /// scope has ended or was cleared meanwhile.
    template <class F>
    auto whileActive(F callback) {
        return [life = life(), callback = std::move(callback)](auto&&... arguments) mutable {
            if (life.isActive()) callback(std::forward<decltype(arguments)>(arguments)...);
        };
    }

    /// An activity that lasts until the scope ends or is cleared. Its handle is unique to this
    /// scope.
    Handle life();

    /// Cancels the activity when the scope ends, but doesn't keep it alive.
    Handle adopt(const std::shared_ptr<Activity>& activity);
    Clock& clockOf(Duration duration) const;

private:
    class Members;
    friend class TaskRun;

    Handle hold(std::shared_ptr<Activity> activity);
    Handle run(Duration duration, const std::shared_ptr<Clock::Timer>& timer);
    void ownNode(const Ref<Node>& node);

    Clock& ticks_;
    Clock& frames_;
    std::shared_ptr<Members> members_;
    Handle life_;
};

}  // namespace ravel
