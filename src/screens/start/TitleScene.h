// The heroes under the game's name, from one edge of any screen to the other.
#pragma once

#include "model/Game.h"

namespace ravel {

void addTitleScene(Game& game, Group& parent);

}  // namespace ravel
