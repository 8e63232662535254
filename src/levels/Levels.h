// Level scripts: lessons, bosses, stories and scenes. Each chapter of the game has a folder and
// registers its scripts there by name; a battle starts those that its rules list in `Elements`,
// before the first wave. A script starts everything in the battle's scope, which ends before the
// result is shown, so nothing of it remains.
#pragma once

namespace ravel {
class Game;
}

namespace ravel::levels {

/// Registers all level scripts, so that battles can start them.
void registerAll(Game& game);

}  // namespace ravel::levels
