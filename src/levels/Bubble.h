// Speech bubbles for giants, whose heads are too high for `sayText`. A bubble stays inside the
// screen, and its tip points at the speaker.
#pragma once

#include "engine/Geometry.h"
#include "engine/Token.h"

namespace ravel {
class GameEngine;
}

namespace ravel::levels {

/// Shows a text in a bubble, as near to `place` as the screen allows, with its tip towards `mouth`.
/// It fades out when the token is dropped.
[[nodiscard]] Token addBubble(GameEngine& battle, std::string_view key, Vec2 place, Vec2 mouth);

}  // namespace ravel::levels
