// The reward for a player who has told others about the game.
#pragma once

#include <vector>

#include "model/cards/Card.h"

namespace ravel {

class Game;

std::vector<CardRecord> shareReward(const Game& game);
/// Grants the reward and remembers that the player has received it, in one save.
void payForSharing(Game& game);

}  // namespace ravel
