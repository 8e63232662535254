// The swap stall, where the player exchanges a common or rare card for another of its rarity.
#pragma once

#include <vector>

#include "model/cards/Card.h"

namespace ravel {

class Game;

/// Returns the unused cards that can be exchanged: those of level 1 and of the two most common
/// rarities, but never the last tower. Cards that the player could merge come first, and each of
/// them only once; all copies of the others are listed.
std::vector<Card> exchangeableCards(const Game& game);

/// Removes the card and adds another one, in one save. The new card is always one that the player
/// has looked at before. If there is none, the player gets the same card back.
Card exchangeCard(Game& game, const Card& given);

}  // namespace ravel
