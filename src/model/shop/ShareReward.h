// What a player gets who has told others about the game.
#pragma once

#include <vector>

#include "model/cards/Card.h"

namespace ravel {

class Game;

std::vector<CardRecord> shareReward(const Game& game);
/// Grants it, and remembers that this player had it once: all in one save.
void payForSharing(Game& game);

}  // namespace ravel
