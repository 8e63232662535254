// What a purchase brings: granted and stored before the player sees it. Charging for it, and
// keeping both in one save, is up to the caller: see ui/Pay.h.
#pragma once

#include "model/cards/Card.h"
#include "services/events/Observer.h"

namespace ravel {

class Game;

/// All that the product contains; answers the cards among it, to be shown. Without an id that is
/// nothing. Throws if there is no such product.
std::vector<CardRecord> giveContentById(Game& game, const std::string& product);

/// What the analytics hear of every payment: the product, and its price if the shop shows one.
Facts factsOfPayment(const Game& game, const std::string& product);

/// All the gems in it, be it that a pass pays some of them day by day.
int gemsIn(const Game& game, const std::string& product);

/// Gems out of a product, and what the analytics hear of it; `placement` names where it was sold.
void giveBoughtGems(Game& game, const std::string& product, int gems,
                    std::string_view placement = "Shop");

/// Draws a pack of cards and grants them.
std::vector<CardRecord> givePackCards(Game& game, const std::string& pack);

}  // namespace ravel
