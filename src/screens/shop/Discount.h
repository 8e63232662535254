// What tells how much cheaper something is, the same wherever it is sold: a red seal, and the old
// price, struck out.
#pragma once

#include "engine/Text.h"

namespace ravel {

class Game;

/// `picture` is the seal's colour and form: "sale" or "bonus".
Ref<Group> addSeal(Game& game, Group& parent, Vec2 place, std::string_view picture,
                   const std::string& words, const TextStyle& style);
/// `share` is what it says of the old price: 0.3 for "−30%".
Ref<Group> addSaleSeal(Game& game, Group& parent, Vec2 place, double share);

/// What a product of the store would cost without it. Nothing if the store gives no price.
void addOldPrice(Game& game, Group& parent, Vec2 place, const std::string& item, double share,
                 const TextStyle& style);

}  // namespace ravel
