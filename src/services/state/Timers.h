// Named countdowns that run on while the game is closed: they count by the game clock and are part
// of the save, so a name must stay once it has shipped. Nothing happens when one ends; its owner
// asks what is left. Starting or removing one does not save.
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
    /// What is left; 0 if it was never started or has run out, and then it stays so.
    Seconds get(std::string_view name);
    void remove(std::string_view name);

private:
    std::function<Seconds()> clock_;
    std::map<std::string, Seconds, std::less<>> ends_;
};

}  // namespace ravel
