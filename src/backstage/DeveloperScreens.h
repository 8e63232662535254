// The screens that only developers see.
#pragma once

namespace ravel {

class Game;

/// Makes the gallery and the theatre known to a game, and a level script for their battles: with
/// "Tank" among its `Elements` a tank comes with every wave.
void addDeveloperScreens(Game& game);

}  // namespace ravel
