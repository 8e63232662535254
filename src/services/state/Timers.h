// Times that continue while the game is closed. They are measured with the game clock, which the
// player can change, and are stored in the save. Nothing happens when a time is over: the code that
// needs it asks how much is left.
#pragma once

#include <functional>
#include <map>
#include <string>

#include "services/state/Calendar.h"

namespace ravel {

class LoadSave;

/// During a wait, the player has to do without something. If the clock was set back, the wait is
/// shortened for good, so that nobody waits longer than others.
///
/// A period is a time during which the player has something: a pass, an offer, a run that must be
/// continued in time. Its stored end never changes: the clock may be wrong for only a day, after a
/// flat battery, and a shorter period would take away what the player has paid for.
class Timers {
public:
    Timers(LoadSave& saves, std::function<Seconds()> clock);

    // ---- waits that have a name. Names must not change after a release, since saves contain them.

    /// Starts the wait, or starts it again if it is running.
    void start(std::string_view name, Seconds length);
    /// Returns the time that is left; 0 if the wait was never started or is over. Once this has
    /// returned 0, setting the clock back doesn't start the wait again. `longest` has the same
    /// meaning as for `waitLeft`.
    Seconds get(std::string_view name, Seconds longest);
    void remove(std::string_view name);

    // ---- times whose end is stored by a model

    /// Returns the time that is left of a wait that lasts `longest` at most. If more seems to be
    /// left, the clock was set back: then `end` is moved to `longest` from now.
    Seconds waitLeft(Seconds& end, Seconds longest) const;

    /// Returns the time that is left of a period that lasts `longest` at most; negative once it is
    /// over. If it began while the clock was fast, correcting the clock doesn't change the time
    /// left.
    Seconds periodLeft(Seconds end, Seconds longest);
    /// Returns the start time for a period that begins now. This "steady time" never runs
    /// backwards: if the clock is set back, it continues from the time when it was last read.
    Seconds steadyTime();

private:
    /// A few centuries. Later times are invalid, and sums of them could overflow.
    static constexpr Seconds LATEST = 100'000 * DAY;

    std::function<Seconds()> clock_;
    std::map<std::string, Seconds, std::less<>> endTimes_;
    Seconds lastClock_ = 0;       // the clock's time when it was last read
    Seconds clockLag_ = 0;        // how far the clock was behind the steady time
    Seconds setBackTo_ = LATEST;  // the earliest time to which the clock was set back
};

}  // namespace ravel
