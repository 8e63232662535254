// What the large ones say: a white bubble beside them whose tip shows who speaks. It keeps inside
// the screen and is as large as its words.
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
