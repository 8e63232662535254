// The event, whose gate opens and closes every few hours. While the gate is open, the player fights
// one battle after another. Each win lets him choose a card, and several wins in a row bring
// chests. The farther he has come on the map, the higher is the zone of the next opening.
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
/// won. If it is time for the next opening, this function begins it and deletes the progress of the
/// last one.
EventPhase visitEvent(Game& game, const NodeData& event);

/// Returns the zone that is played now.
const node::TimeEvent::Zone& eventZone(const Game& game, const NodeData& event);
/// Returns the next battle. Returns null before the first battle of an opening, because
/// `prepareEvent` hasn't chosen the fields yet.
const NodeRecord::EventBattle* nextEventBattle(const Game& game, const NodeData& event);

/// Prepares the next battle. The zone of its field decides which kinds of enemies come; the zone
/// that is played now decides how strong they are, and how many coins the player has.
void prepareEvent(Game& game, const NodeData& event);

/// Stores the win and pays for it. The player may choose one of the cards in the returned `offer`.
/// They are saved until he has chosen, even if the program ends before that.
SideWin winEvent(Game& game, const NodeData& event);
/// Returns the cards of a win from which the player still has to choose one.
std::vector<std::string> eventOffer(const Game& game, const NodeData& event);
/// Grants the card that the player has chosen, and ends the offer. `card` is empty if there was
/// nothing left to choose from.
void pickEventPrize(Game& game, const NodeData& event, const std::optional<CardRecord>& card);

}  // namespace ravel
