// The swap stall, where the player exchanges a common or rare card for another card of the same
// rarity.
#pragma once

#include <vector>

#include "model/cards/Card.h"

namespace ravel {

class Game;

/// Returns the cards in the pool that can be exchanged: those of level 1 and of the two most common
/// rarities, but never the last tower. Cards that could be merged with a copy come first, and each
/// is listed only once. Of all other cards, every copy is listed.
std::vector<Card> exchangeableCards(const Game& game);

/// Exchanges the card for a random one, in one save. The new card is always one that the player has
/// looked at before. If there is no such card, the player gets the same card back.
Card exchangeCard(Game& game, const Card& given);

}  // namespace ravel
