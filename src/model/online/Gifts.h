// Grants gifts from the server, which sends the names of cards.
#pragma once

#include "model/Game.h"
#include "model/cards/Card.h"

namespace ravel {

/// Grants the cards in one save, and returns them. Ignores names that this version doesn't know.
std::vector<CardRecord> payGifts(Game& game, const std::vector<std::string>& names);

}  // namespace ravel
