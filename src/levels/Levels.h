// Level scripts: lessons, bosses, stories and set pieces. A battle starts those that its rules name
// in `Elements`, when the field, towers and heroes are there and the first wave waits. A chapter of
// the game is a folder; a script is a function in a file of its own, listed by its chapter. It
// starts all that it does in the battle's scope, which ends before the result is shown, so nothing
// of it can stay behind.
#pragma once

namespace ravel {
class Game;
}

namespace ravel::levels {

/// Makes them known to the game's battles.
void registerAll(Game& game);

}  // namespace ravel::levels
