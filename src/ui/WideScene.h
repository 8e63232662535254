// A picture from `art/interface/scenes.json` that is wide enough for every screen.
#pragma once

#include "model/Game.h"

namespace ravel {

/// The scene behind the game's logo.
inline constexpr const char* TITLE_SCENE = "scenes/start.jpg";

void addWideScene(Game& game, Group& parent, Vec2 middle, const std::string& file);

}  // namespace ravel
