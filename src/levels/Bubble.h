// Speech bubbles of giants, whose heads are too high for `sayText`: white, as large as their words,
// inside the screen, and with a tip that shows who speaks.
#pragma once

#include "engine/Node.h"

namespace ravel {
class GameEngine;
}

namespace ravel::levels {

/// Around that place, as far as the screen allows, with its tip towards the mouth. It fades in.
Ref<Group> addBubble(GameEngine& battle, std::string_view key, Vec2 place, Vec2 mouth);
void fadeBubble(GameEngine& battle, const Ref<Group>& bubble);

}  // namespace ravel::levels
