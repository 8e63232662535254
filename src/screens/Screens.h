// The screens outside the battle.
#pragma once

namespace ravel {
class Game;
}

namespace ravel::screens {

/// Makes them known to the screen switcher, and starts what is shown above them all.
void registerAll(Game& game);

}  // namespace ravel::screens
