// A picture of `art/interface/scenes.json` that reaches from one edge of any screen to the other.
#pragma once

#include "model/Game.h"

namespace ravel {

/// Under the game's name.
inline constexpr const char* TITLE_SCENE = "scenes/start.jpg";

void addWideScene(Game& game, Group& parent, Vec2 middle, const std::string& file);

}  // namespace ravel
