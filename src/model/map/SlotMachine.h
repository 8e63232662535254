// The slot machine, which is ready for half a minute and then rests for a shorter time. The player
// pays for each reel by watching an ad, and wins the card on which the reel stops. Coins that he
// wins fill a bar, and a full bar pays a pack of cards.
#pragma once

#include <vector>

#include "model/cards/Card.h"

namespace ravel {

class Game;
struct NodeRecord;

/// Switches between ready and resting if the time of the present phase is over. The new phase
/// begins now, however long ago that was; `machine.isReady` tells which phase it is.
void turnPhase(const Game& game, NodeRecord& machine);

/// Returns the cards on a reel. Reels are counted from 0, the places on them from 1.
std::vector<CardRecord> reelCards(const Game& game, int reel);
/// Marks the reel as paid. It stays so until it has given its card, even if the phase, the window
/// or the program ends before that.
void payReel(Game& game, NodeRecord& machine, int reel);
/// Returns the card at this place of the reel, and grants it if the reel was paid. When no paid
/// reel is left, the machine rests.
CardRecord stopReel(Game& game, NodeRecord& machine, int reel, int place);

bool isBarFull(const Game& game, const NodeRecord& machine);
/// Empties the bar if it is full, and grants and returns a pack of cards.
std::vector<CardRecord> openCardPack(Game& game, NodeRecord& machine);

}  // namespace ravel
