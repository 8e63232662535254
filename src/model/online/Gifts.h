// What the server gives away: cards by their names, and a few words with them.
#pragma once

#include "model/Game.h"
#include "model/cards/Card.h"

namespace ravel {

/// Grants them in one save, and answers what to show. Names that this version doesn't know are
/// passed over.
std::vector<CardRecord> payGifts(Game& game, const std::vector<std::string>& names);

}  // namespace ravel
