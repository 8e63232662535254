// The swap stall: a common card for another of the same rarity.
#pragma once

#include <vector>

#include "model/cards/Card.h"

namespace ravel {

class Game;

/// What may be given: level 1 and of the two commonest rarities. Of cards that can still be merged
/// one is enough; of all others every copy is there. The last tower stays.
std::vector<Card> exchangeableCards(const Game& game);

/// Takes the card and puts another into the collection, in one save. Only cards that the player has
/// seen come back; with none left, he gets the same again.
Card exchangeCard(Game& game, const Card& given);

}  // namespace ravel
