// Gifts from the server: cards, which it names.
#pragma once

#include "model/Game.h"
#include "model/cards/Card.h"

namespace ravel {

/// Grants the cards in one save, and returns them. Names that this version doesn't know are
/// ignored.
std::vector<CardRecord> payGifts(Game& game, const std::vector<std::string>& names);

}  // namespace ravel
