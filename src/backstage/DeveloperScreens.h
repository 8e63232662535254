// The screens that only developers see.
#pragma once

namespace ravel {

class Game;

/// Makes the gallery and the theatre known to a game.
void addDeveloperScreens(Game& game);

}  // namespace ravel
