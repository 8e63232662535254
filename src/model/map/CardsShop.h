// The card shop on the map. Battles that the player wins bring more cards into it, and each card
// can be bought once.
#pragma once

#include <vector>

#include "model/map/NodeData.h"

namespace ravel {

class Game;

/// Returns all cards that the player's wins have brought into the shop so far, including those
/// already bought. Equipment for a hero is left out until the player has this hero.
std::vector<node::CardsShop::Item> getItems(const Game& game, const NodeData& shop);
/// Returns the cards that are still for sale, the most expensive first. If the same card is there
/// several times, the cheapest one counts as bought first.
std::vector<node::CardsShop::Item> itemsOnSale(const Game& game, const NodeData& shop);

/// Grants the card. Call it through `pay`, which charges for the card and saves both.
void buyCard(Game& game, const NodeData& shop, const std::string& card);

}  // namespace ravel
