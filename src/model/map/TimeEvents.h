// The event, whose gate opens and closes every few hours. While it is open, the player fights one
// battle after another; each win lets him choose a card, and wins in a row bring chests. The zone
// of the next opening depends on how far he has come on the map.
#pragma once

#include "model/map/NodeData.h"
#include "model/map/NodeRecord.h"
#include "model/map/SideBattles.h"

namespace ravel {

struct EventPhase {
    bool isOpen = false;
    Seconds end = 0;  ///< when the gate closes, or opens again
};
/// Returns whether the gate is open by the game clock. It closes early when the last battle is won.
/// If it is time for the next opening, that begins, and the progress of the last one is deleted.
EventPhase visitEvent(Game& game, const NodeData& event);

/// Returns the zone that is played now.
const node::TimeEvent::Zone& eventZone(const Game& game, const NodeData& event);
/// Returns the next battle. It is null before the first battle of an opening, since `prepareEvent`
/// then draws the fields for all battles.
const NodeRecord::EventBattle* nextEventBattle(const Game& game, const NodeData& event);

/// Prepares the next battle. The kinds of enemies are those of the zone to which its field belongs;
/// their strength and the coins are those of the present zone.
void prepareEvent(Game& game, const NodeData& event);

/// Stores the win and pays for it. The cards in the returned `offer` are saved until the player has
/// chosen one, even if the program ends before that.
SideWin winEvent(Game& game, const NodeData& event);
/// Returns the cards from which the player hasn't chosen yet.
std::vector<std::string> eventOffer(const Game& game, const NodeData& event);
/// Grants the chosen card and ends the offer. There is no `card` if nothing was left to choose
/// from.
void pickEventPrize(Game& game, const NodeData& event, const std::optional<CardRecord>& card);

}  // namespace ravel
