// Owns what was started in it: timers, tweens, listeners, tasks, tokens, display objects and other
// scopes. When it ends, all of that is cancelled and removed, newest first, so a callback may
// safely capture whatever lives at least as long as its scope.
#pragma once

#include <optional>

#include "engine/Clock.h"
#include "engine/Ease.h"

namespace ravel {

class Node;
class Task;

template <class T>
using Ref = std::shared_ptr<T>;

/// What a tween changes of a display object; the rest stays.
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
    bool isPingPong = false;  ///< every second run goes back
};

/// What a timer that is called at every step is told.
struct Step {
    int time;  ///< from 1
    bool isEnded;
};

class Scope {
public:
    Scope(Clock& ticks, Clock& frames);
    /// Counts on the clocks of `parent` and ends with it at the latest.
    explicit Scope(Scope& parent);
    /// The same with ticks of its own: a battle's.
    Scope(Scope& parent, Clock& ticks);
    Scope(const Scope&) = delete;
    Scope& operator=(const Scope&) = delete;
    ~Scope() { end(); }

    /// Cancels and removes all that it owns. Whatever is started in it later is cancelled at once.
    void end();
    /// The same, but it can be used again.
    void clear();
    bool isEnded() const;

    // ---- time

    /// Calls once. n ticks or frames fire on step n + 1 (0, or less: the next step), milliseconds
    /// on the first frame at which they have passed.
    Handle after(Duration delay, Callback callback);
    /// Calls whenever the period has passed once more: 3 ticks on steps 3, 6, 9 and so on.
    Handle every(Duration period, Callback callback);
    /// Calls on steps 1 to n, or for ever if n is 0.
    Handle eachStep(Duration length, std::function<void(Step)> callback);

    // ---- motion

    /// Tells `apply` the eased share of the way at steps 1 to n; the last call gets exactly 1.
    Handle animate(Duration length, std::function<void(float share)> apply, Motion motion = {});
    /// The same as a tween of that object: it keeps it alive, and `Node::stopTweens` cancels it.
    Handle animate(const Ref<Node>& node, Duration length, std::function<void(float share)> apply,
                   Motion motion = {});
    /// Moves from where the object is when the delay is over. A tween outlives its object and
    /// still finishes, unless it is endless; `Node::stopTweens` cancels those of one object.
    Handle tween(const Ref<Node>& node, Duration length, const Props& to, Motion motion = {});
    /// Sets `from` at once and moves back to how the object was.
    Handle tweenFrom(const Ref<Node>& node, Duration length, const Props& from, Motion motion = {});
    /// Adds `by` step by step to whatever the fields hold, so it sums up with other such tweens and
    /// with all else that moves the object: shakes, reels, movers with a fixed step.
    Handle tweenBy(const Ref<Node>& node, Duration length, const Props& by, Motion motion = {});

    // ---- the rest

    /// Runs the task up to its first wait, and on from there whenever a wait is over.
    Handle start(Task task);

    /// Removes the object from the display when the scope ends.
    template <class N>
    Ref<N> own(Ref<N> node) {
        ownNode(node);
        return node;
    }
    /// Keeps a token, or any object, until the scope ends or the handle is cancelled.
    Handle keep(std::shared_ptr<void> object);
    void onEnd(Callback callback);

    /// For answers that may come late: `callback`, made to do nothing once the scope has ended or
    /// was cleared.
    template <class F>
    auto guard(F callback) {
        return [life = life(), callback = std::move(callback)](auto&&... arguments) mutable {
            if (life.isActive()) callback(std::forward<decltype(arguments)>(arguments)...);
        };
    }

    /// Active until the scope has ended or was cleared. No other scope ever has an equal one.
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
