// A flow is a task that a player does by touches, such as buying a card. A touch is one tap or
// drag. A transaction is a change of what the player owns, such as paying 40 gems for a card.
#pragma once

#include "backstage/interrupter/Walk.h"

namespace ravel::interrupter {

struct Flow {
    std::string name;
    /// The save in tests/saves with which the flow starts; empty for a new game.
    std::string save{};
    /// Prepares the save, for example by adding gems. The game is then closed and started again
    /// before `play` begins.
    std::function<void(Walk&)> beforehand{};
    /// Makes all touches of the flow. They begin on the map with lessons turned off, unless
    /// `isJourney` is true.
    std::function<void(Walk&)> play{};
    /// If true, the game starts as for a player, with all lessons, and `play` begins on whatever
    /// screen comes first.
    bool isJourney = false;
    /// If true, the game is connected to a fake server with a tournament.
    bool isOnline = false;
    /// If true, the flow opens windows at moments when the game wouldn't open them. What they sell
    /// then needn't make sense, so purchases aren't checked, and the run isn't compared with an
    /// undisturbed one.
    bool isStaged = false;
    /// If true, a player can buy the product of this flow only once.
    bool isSoldOnce = false;
    /// If `play` buys something with an ad, and the ad gives no answer, the player uses this
    /// function to buy it with gems. If it is empty, he repeats `play`.
    std::function<void(Walk&)> alternative{};
    /// Beginnings of the keys of texts that only some players see. An interrupted run may miss
    /// these texts.
    std::vector<std::string> optionalTexts{};
};

class Flows {
public:
    /// `rows` returns the flows of one table. It is called only when a flow is first needed,
    /// because some flows are made from other tables, which must exist by then.
    explicit Flows(std::function<std::vector<Flow>()> rows);
    /// All flows, sorted by name.
    static const std::map<std::string, Flow>& all();
    /// Throws std::invalid_argument if there is no flow of that name.
    static const Flow& find(const std::string& name);
};

}  // namespace ravel::interrupter
