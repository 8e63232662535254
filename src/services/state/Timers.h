// What runs on while the game is closed. It counts by the game clock, which the player can set as
// he likes, and is part of the save. Nothing happens when a time is over; its owner asks what is
// left.
//
// A wait keeps something from the player. If the clock was set back, it is shortened, for good:
// nobody waits longer than anybody else.
//
// A period belongs to him: a pass, a run that must go on in time, an offer. Its end stays as it is
// stored, since the clock may only be wrong for a day, after a flat battery, and shortening would
// take away what he has paid for.
#pragma once

#include <functional>
#include <map>
#include <string>

#include "services/state/Calendar.h"

namespace ravel {

class LoadSave;

class Timers {
public:
    Timers(LoadSave& saves, std::function<Seconds()> clock);

    // ---- waits that have a name. It must stay once it has shipped

    /// Starts it anew if it runs.
    void start(std::string_view name, Seconds length);
    /// What is left; 0 if it was never started or has run out, and then it stays so. `longest` as
    /// for `waitLeft`.
    Seconds get(std::string_view name, Seconds longest);
    void remove(std::string_view name);

    // ---- times that models keep

    /// What is left of a wait. One of that kind lasts no longer than `longest`: if more is left, it
    /// began by another clock, and `end` is moved to that length from now.
    Seconds waitLeft(Seconds& end, Seconds longest) const;

    /// What is left of a period of which no more than `longest` can be; less than 0 if it is over.
    /// One that began while the clock was fast goes on from there when that is put right.
    Seconds periodLeft(Seconds end, Seconds longest);
    /// From when on a period counts that begins now. This time never runs back: while the clock
    /// stands before the last save, it goes on from there.
    Seconds steadyTime();

private:
    /// A few centuries: more is no time, and sums of it might not fit their number.
    static constexpr Seconds LATEST = 100'000 * DAY;

    std::function<Seconds()> clock_;
    std::map<std::string, Seconds, std::less<>> endTimes_;
    Seconds lastClock_ = 0;       // where the clock stood when it was last looked at
    Seconds clockLag_ = 0;        // by how much it was behind the steady time
    Seconds setBackTo_ = LATEST;  // as long as it is behind: where that began, by the clock
};

}  // namespace ravel
