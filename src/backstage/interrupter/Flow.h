// What a player does in the game from the beginning to the end of one affair, by touches. A new one
// is a row of a table in flows/, and makes itself known from there.
#pragma once

#include "backstage/interrupter/Walk.h"

namespace ravel {

struct Flow {
    std::string name;
    /// Of tests/saves; empty: a new game.
    std::string save{};
    /// What he has besides, and has done before.
    std::function<void(Walk&)> given{};
    /// He stands on the map, and nobody gives him lessons.
    std::function<void(Walk&)> play{};
    /// The program begins in its usual way, lessons and all, and `play` goes on from wherever it
    /// has come.
    bool isJourney = false;
    /// There is a server, on a good day.
    bool isOnline = false;
    /// Windows are opened out of thin air, so what they sell proves nothing.
    bool isStaged = false;
    /// What it brings exists only once.
    bool isOnceOnly = false;
    /// What he does when a film seems lost, to get the same for gems. Empty: he asks for another.
    std::function<void(Walk&)> instead{};
    /// How texts begin that only some players get to hear, depending on how they fight.
    std::vector<std::string> remarks{};
};

class Flows {
public:
    /// Asked when the program has begun, so that it may go through other tables.
    explicit Flows(std::function<std::vector<Flow>()> rows);
    /// In the order of their names.
    static const std::map<std::string, Flow>& all();
    /// Throws std::invalid_argument if there is none of that name.
    static const Flow& find(const std::string& name);
};

}  // namespace ravel
