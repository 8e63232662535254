// The gate that opens for a few hours, closes for a few, and opens anew. While it is open the
// battles behind it are fought one after another; each win pays one card out of a few, and wins in
// a row bring chests. How far the player has come on the map decides the zone of the next opening.
#pragma once

#include "model/map/NodeData.h"
#include "model/map/NodeRecord.h"
#include "model/map/SideBattles.h"

namespace ravel {

struct EventPhase {
    bool isOpen = false;
    Seconds end = 0;  ///< of the opening, or of the rest until the next one
};
/// How it stands by the game clock, once the gate has turned: when a rest is over the next opening
/// begins, and all that was won in the last one is history. With its last battle won the gate
/// closes early.
EventPhase visitEvent(Game& game, const NodeData& event);

/// What is played behind the gate now.
const node::TimeEvent::Zone& eventZone(const Game& game, const NodeData& event);
/// The battle that comes next. Null until the first of an opening: that draws the fields of all.
const NodeRecord::EventBattle* nextEventBattle(const Game& game, const NodeData& event);

/// The enemies are those of the field's own zone, as strong and as well paid as in the present one.
void prepareEvent(Game& game, const NodeData& event);

/// The `offer` of the answer waits in the record until the player picks one, even through a
/// restart.
SideWin winEvent(Game& game, const NodeData& event);
/// What he is still to pick from, if he has left before he did.
std::vector<std::string> eventOffer(const Game& game, const NodeData& event);
/// None, if there was nothing left to choose from.
void pickEventPrize(Game& game, const NodeData& event, const std::optional<CardRecord>& card);

}  // namespace ravel
