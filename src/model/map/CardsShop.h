// The card shop on the map. Battles that the player wins bring more cards into it, and each card
// can be bought once.
#pragma once

#include <vector>

#include "model/map/NodeData.h"

namespace ravel {

class Game;

/// Returns the cards that the player's wins have brought into the shop so far, even if they are
/// bought already. Cards that are of no use to him are left out (see `isOfUse`).
std::vector<node::CardsShop::Item> getItems(const Game& game, const NodeData& shop);
/// Returns the cards that are still for sale, the most expensive first. If the shop has several
/// copies of a card at different prices, the cheapest copies count as bought first.
std::vector<node::CardsShop::Item> itemsOnSale(const Game& game, const NodeData& shop);

/// Grants the card. Call this through `pay`, which charges for the card and saves the game.
void buyCard(Game& game, const NodeData& shop, const std::string& card);

}  // namespace ravel
