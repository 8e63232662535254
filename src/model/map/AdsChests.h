// The chest that floats in the sea. Every few hours the player can open it by watching an ad.
#pragma once

#include <vector>

#include "model/cards/Card.h"

namespace ravel {

class Game;
struct NodeData;

/// True if the wait for the chest is over.
bool isChestReady(Game& game, const NodeData& chest);

/// Grants the prizes after the ad and starts the next wait, all in one save. Returns the prizes.
std::vector<CardRecord> openChest(Game& game, const NodeData& chest);

}  // namespace ravel
