// The swap stall: a common card for another of the same rarity.
#pragma once

#include <vector>

#include "model/cards/Card.h"

namespace ravel {

class Game;

/// Unused cards that may be given: those of level 1 and of the two commonest rarities, but never
/// the last tower. A card that the player could merge comes first, and only once; of the others
/// every copy is listed.
std::vector<Card> exchangeableCards(const Game& game);

/// Takes the card and puts another into the collection, in one save. Only cards that the player has
/// seen come back; with none left, he gets the same again.
Card exchangeCard(Game& game, const Card& given);

}  // namespace ravel
