// The event is a gate on the map that opens and closes every few hours. While it is open, the
// player fights one battle after another behind it. After each win he chooses a card, and several
// wins in a row bring chests. The farther he has come on the map, the harder are the battles; the
// data calls these steps zones.
#pragma once

#include "model/map/NodeData.h"
#include "model/map/NodeRecord.h"
#include "model/map/SideBattles.h"

namespace ravel {

struct EventPhase {
    bool isOpen = false;
    Seconds end = 0;  ///< when the gate closes, or opens again
};
/// Returns whether the gate is open at this moment. The gate closes early when the last battle is
/// won. If it is time for the gate to open again, this function opens it and deletes the progress
/// that the player made when it was last open.
EventPhase visitEvent(Game& game, const NodeData& event);

/// Returns the player's present zone.
const node::TimeEvent::Zone& eventZone(const Game& game, const NodeData& event);
/// Returns the next battle. Returns null if the player hasn't begun a battle since the gate opened,
/// because `prepareEvent` chooses the fields when he begins the first one.
const NodeRecord::EventBattle* nextEventBattle(const Game& game, const NodeData& event);

/// Prepares the next battle. The zone of its field decides which kinds of enemies come; the
/// player's present zone decides how strong they are, and how many coins he has.
void prepareEvent(Game& game, const NodeData& event);

/// Stores the win and grants the player its reward. The player may also choose one of the cards in
/// the returned `offer`. The offer is saved until then, even if the program ends before that.
SideWin winEvent(Game& game, const NodeData& event);
/// Returns the cards of a win from which the player still has to choose one.
std::vector<std::string> eventOffer(const Game& game, const NodeData& event);
/// Grants the card that the player has chosen, and ends the offer. `card` is empty if there was
/// nothing left to choose from.
void pickEventPrize(Game& game, const NodeData& event, const std::optional<CardRecord>& card);

}  // namespace ravel
