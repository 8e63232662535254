// A flow is one task that a player does from beginning to end by touches, such as buying a card.
// Each is a row of a table in flows/, which registers itself.
#pragma once

#include "backstage/interrupter/Walk.h"

namespace ravel::interrupter {

struct Flow {
    std::string name;
    /// The name of a save in tests/saves; empty for a new game.
    std::string save{};
    /// Prepares the save, for example with gems. It runs in a program of its own, which ends before
    /// `play` begins.
    std::function<void(Walk&)> beforehand{};
    /// Makes all touches of the flow. It begins on the map without lessons, unless the flow
    /// `isJourney`.
    std::function<void(Walk&)> play{};
    /// The program starts as for a player, with all lessons, and `play` begins on whatever screen
    /// comes first.
    bool isJourney = false;
    /// The program has a server, which answers everything.
    bool isOnline = false;
    /// The flow opens windows that the game wouldn't open now. So faults in what they sell are
    /// ignored, and nothing is compared with an undisturbed run.
    bool isStaged = false;
    /// The product of this flow can be bought only once.
    bool isSoldOnce = false;
    /// How the player gets the same for gems if an ad doesn't answer. If empty, he repeats `play`.
    std::function<void(Walk&)> alternative{};
    /// Texts that a disturbed run may miss, since only some players see them. Each is the beginning
    /// of a text's key.
    std::vector<std::string> optionalTexts{};
};

class Flows {
public:
    /// `rows` is called at the first use of any flow, when all other tables exist: some flows are
    /// made from them.
    explicit Flows(std::function<std::vector<Flow>()> rows);
    /// Sorted by name.
    static const std::map<std::string, Flow>& all();
    /// Throws std::invalid_argument if there is no flow of that name.
    static const Flow& find(const std::string& name);
};

}  // namespace ravel::interrupter
