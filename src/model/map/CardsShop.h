// The card shop of the map. Each battle that is won brings more cards into it, and each of them can
// be bought once.
#pragma once

#include <vector>

#include "model/map/NodeData.h"

namespace ravel {

class Game;

/// The stock of the shop: all that the player's wins have brought into it so far, bought or not.
/// Gear for a hero comes with the hero.
std::vector<node::CardsShop::Item> getItems(const Game& game, const NodeData& shop);
/// What is left of it, the dearest first. Of equal cards the cheapest counts as the one bought.
std::vector<node::CardsShop::Item> itemsOnSale(const Game& game, const NodeData& shop);

/// Gives the card; to be paid for with `pay`, which saves both.
void buyCard(Game& game, const NodeData& shop, const std::string& card);

}  // namespace ravel
