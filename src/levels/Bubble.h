// Speech bubbles of giants, whose heads are too high for `sayText`: white, as large as their words,
// inside the screen, and with a tip that shows who speaks.
#pragma once

#include "engine/Geometry.h"
#include "engine/Token.h"

namespace ravel {
class GameEngine;
}

namespace ravel::levels {

/// Around that place, as far as the screen allows, with its tip towards the mouth. It fades in, and
/// out again when the token is dropped.
[[nodiscard]] Token addBubble(GameEngine& battle, std::string_view key, Vec2 place, Vec2 mouth);

}  // namespace ravel::levels
