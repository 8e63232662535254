// Grants what the player has bought, and stores it before he sees it. The caller charges for it and
// has both saved together; see ui/Pay.h.
#pragma once

#include "model/cards/Card.h"
#include "services/events/Observer.h"

namespace ravel {

class Game;

/// Grants everything in the product, and returns its cards. Grants nothing if `product` is empty.
/// Throws if there is no such product.
std::vector<CardRecord> giveContentById(Game& game, const std::string& product);

/// Returns what the analytics are told about each payment: the product, and its price if that is
/// known.
Facts factsOfPayment(const Game& game, const std::string& product);

/// Returns all gems in the product, including those that a pass pays day by day.
int gemsIn(const Game& game, const std::string& product);

/// Grants the gems of a product, and reports the purchase to the analytics. `placement` names the
/// place where it was sold.
void giveBoughtGems(Game& game, const std::string& product, int gems,
                    std::string_view placement = "Shop");

/// Draws the random cards of a pack, grants them and returns them.
std::vector<CardRecord> givePackCards(Game& game, const std::string& pack);

}  // namespace ravel
