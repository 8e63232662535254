// Shows how much cheaper something is: a red seal, and the old price crossed out.
#pragma once

#include "engine/Text.h"

namespace ravel {

class Game;

/// `picture` is the name of the seal's picture: "sale" or "bonus".
Ref<Group> addSeal(Game& game, Group& parent, Vec2 position, std::string_view picture,
                   const std::string& words, const TextStyle& style);
/// `share` is the saved part of the old price: 0.3 for "−30%".
Ref<Group> addSaleSeal(Game& game, Group& parent, Vec2 position, double share);

/// Shows a product's price without the discount, crossed out. Does nothing if the store has no
/// price.
void addOldPrice(Game& game, Group& parent, Vec2 position, const std::string& item, double share,
                 const TextStyle& style);

}  // namespace ravel
