// The order in which the album shows cards: by kind, place, class, rarity and name, and of one name
// the highest level first.
#pragma once

#include <vector>

#include "model/cards/Card.h"

namespace ravel {

class CardDefinitions;

std::vector<Card> sortCardsByType(const CardDefinitions& definitions, std::vector<Card> cards);

}  // namespace ravel
