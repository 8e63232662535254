// Counts steps, and runs the timers, tweens and animations that depend on them. The game has one
// clock for display frames, and each battle has one for its ticks. Clocks never read the real time,
// so a game runs the same on every machine. Timers and tweens are started through a Scope.
#pragma once

#include "engine/Handle.h"

namespace ravel {

class Animation;
class Log;

inline constexpr int FRAMES_PER_SECOND = 30;

/// A length of time, in steps of one of the two clocks or in milliseconds.
struct Duration {
    enum class Unit { Ticks, Frames, Milliseconds };
    Unit unit = Unit::Ticks;
    int count = 0;

    /// How many steps the duration takes on its clock. A frame lasts 33 1/3 ms.
    constexpr int steps() const {
        return unit == Unit::Milliseconds ? (count * FRAMES_PER_SECOND + 999) / 1000 : count;
    }
};

/// Battle time: it stops during a pause and follows the game's speed. Outside battles, a tick is a
/// frame.
constexpr Duration ticks(int count) { return {Duration::Unit::Ticks, count}; }
constexpr Duration frames(int count) { return {Duration::Unit::Frames, count}; }
constexpr Duration ms(int count) { return {Duration::Unit::Milliseconds, count}; }

class Clock {
public:
    class Timer : public Activity {
    public:
        virtual void step() = 0;
    };

    explicit Clock(Log& log) : log_(log) {}
    Clock(const Clock&) = delete;
    Clock& operator=(const Clock&) = delete;
    ~Clock();

    /// Runs the timers, oldest first, and then the animations, in the order in which they came on
    /// stage. Timers that are started meanwhile wait for the next step. A timer that throws is
    /// logged and cancelled.
    void step();

    int now() const { return now_; }
    Log& log() const { return log_; }
    /// Number of running timers and tweens.
    int timerCount() const;

    void add(std::shared_ptr<Timer> timer) { timers_.push_back(std::move(timer)); }

private:
    friend class Animation;
    void stepTimers();
    void stepAnimations();

    Log& log_;
    int now_ = 0;
    std::vector<std::shared_ptr<Timer>> timers_;
    std::vector<Animation*> animations_;  // null where one has left
};

}  // namespace ravel
