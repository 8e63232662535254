// What a player does in the game from the beginning to the end of one affair, by touches. A new one
// is a row of a table in flows/, and makes itself known from there.
#pragma once

#include "backstage/interrupter/Walk.h"

namespace ravel::interrupter {

struct Flow {
    std::string name;
    /// Of tests/saves; empty: a new game.
    std::string save{};
    /// Gives the player what he needs besides. It runs in a program of its own, which saves and
    /// ends before `play`.
    std::function<void(Walk&)> beforehand{};
    /// All touches of the flow. It begins on the map, with lessons off, unless this `isJourney`.
    std::function<void(Walk&)> play{};
    /// The program begins in its usual way, lessons and all, and `play` goes on from wherever it
    /// has come.
    bool isJourney = false;
    /// There is a server, on a good day.
    bool isOnline = false;
    /// It opens windows that the game wouldn't, so faults in what they sell are ignored, and
    /// nothing is compared with an undisturbed run.
    bool isStaged = false;
    /// What it brings exists only once.
    bool isSoldOnce = false;
    /// What the player does when a film seems lost, to get the same for gems. Empty: he plays
    /// again.
    std::function<void(Walk&)> alternative{};
    /// Texts that a disturbed run may miss, since only some players get to hear them. The
    /// beginnings of their keys.
    std::vector<std::string> optionalTexts{};
};

class Flows {
public:
    /// `rows` is called at the first use, when all other tables are there: some flows are made from
    /// those.
    explicit Flows(std::function<std::vector<Flow>()> rows);
    /// In the order of their names.
    static const std::map<std::string, Flow>& all();
    /// Throws std::invalid_argument if there is none of that name.
    static const Flow& find(const std::string& name);
};

}  // namespace ravel::interrupter
