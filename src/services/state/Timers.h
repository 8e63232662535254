// Waits that run on while the game is closed: they count by the game clock and are part of the
// save. Nothing happens when one ends; its owner asks what is left. Some are named and kept
// here, so a name must stay once it has shipped. Models keep others, and ask here all the same:
// a player who sets his clock back never waits longer than anybody else.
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

    /// Starts it anew if it runs.
    void start(std::string_view name, Seconds length);
    /// What is left; 0 if it was never started or has run out, and then it stays so. `longest` as
    /// for `cut`.
    Seconds get(std::string_view name, Seconds longest);
    void remove(std::string_view name);

    /// What is left until `end`. A wait of that kind lasts no longer than `longest`: if more is
    /// left, it began by another clock, and `end` is moved to that length from now.
    Seconds cut(Seconds& end, Seconds longest) const;

private:
    std::function<Seconds()> clock_;
    std::map<std::string, Seconds, std::less<>> ends_;
};

}  // namespace ravel
