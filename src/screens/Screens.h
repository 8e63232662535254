// The screens outside the battle.
#pragma once

namespace ravel {
class Game;
}

namespace ravel::screens {

/// Makes them known to the screen switcher.
void registerAll(Game& game);

}  // namespace ravel::screens
