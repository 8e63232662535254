// The order of cards in the album: by kind, place, class, rarity and name. Cards of the same name
// are sorted by level, the highest first.
#pragma once

#include <vector>

#include "model/cards/Card.h"

namespace ravel {

class CardDefinitions;

std::vector<Card> sortCardsByType(const CardDefinitions& definitions, std::vector<Card> cards);

}  // namespace ravel
