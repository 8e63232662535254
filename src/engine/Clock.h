// Counts steps and drives what depends on them. The game has one for display frames, each battle
// one for its ticks. Nothing here reads the time of day, so a run is the same on every machine.
// Timers and tweens are started through a Scope.
#pragma once

#include "engine/Handle.h"

namespace ravel {

class Animation;
class Log;

inline constexpr int FRAMES_PER_SECOND = 30;

/// A length of time, and the clock that it is counted on.
struct Duration {
    enum class Unit { Ticks, Frames, Milliseconds };
    Unit unit = Unit::Ticks;
    int count = 0;

    /// The steps of its clock that it takes; a frame lasts 33 1/3 ms.
    constexpr int steps() const {
        return unit == Unit::Milliseconds ? (count * FRAMES_PER_SECOND + 999) / 1000 : count;
    }
};

/// Battle time: it stands in a pause and runs at the game's speed. Outside a battle, frames.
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

    /// Steps the timers, oldest first, and then the animations in the order they came on stage.
    /// Timers started meanwhile wait for the next step. One that throws is logged and ended.
    void step();

    int now() const { return now_; }
    Log& log() const { return log_; }
    /// How many timers and tweens are under way.
    int timerCount() const;

    void add(std::shared_ptr<Timer> timer) { timers_.push_back(std::move(timer)); }

private:
    friend class Animation;
    void stepTimers();
    void stepAnimations();

    Log& log_;
    int now_ = 0;
    std::vector<std::shared_ptr<Timer>> timers_;
    std::vector<Animation*> animations_;  // with gaps where one has left
};

}  // namespace ravel
