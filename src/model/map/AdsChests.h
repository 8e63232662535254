// The chest that floats in the sea and opens for a film, once every few hours.
#pragma once

#include <vector>

#include "model/cards/Card.h"

namespace ravel {

class Game;
struct NodeData;

/// Whether its wait is over.
bool isChestReady(Game& game, const NodeData& chest);

/// After the film: grants what is in it and starts the next wait, all in one save. Answers the
/// prizes, to be shown.
std::vector<CardRecord> openChest(Game& game, const NodeData& chest);

}  // namespace ravel
