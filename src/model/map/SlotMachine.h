// The slot machine: ready for half a minute, then at rest for a shorter while. Each reel is paid
// with a film, spins, and gives the card on which it stops. Coins fill a bar that pays a pack of
// cards. A paid reel stays paid until it has given its card, whatever happens to the window or to
// the program.
#pragma once

#include <vector>

#include "model/cards/Card.h"

namespace ravel {

class Game;
struct NodeRecord;

/// Turns from ready to rest or back if its time has run out. The new phase begins now, however long
/// ago that was; `machine.isReady` tells which it is.
void turnPhase(const Game& game, NodeRecord& machine);

/// Reels count from 0, and the places on them from 1.
std::vector<CardRecord> reelCards(const Game& game, int reel);
/// It stays paid even if the film has outlasted the phase.
void payReel(Game& game, NodeRecord& machine, int reel);
/// Grants the card of that place. When no paid reel is left, the machine rests.
CardRecord stopReel(Game& game, NodeRecord& machine, int reel, int place);

bool isBarFull(const Game& game, const NodeRecord& machine);
/// Empties a full bar and grants its pack. Answers the cards, to be shown.
std::vector<CardRecord> openCardPack(Game& game, NodeRecord& machine);

}  // namespace ravel
