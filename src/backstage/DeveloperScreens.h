// The screens for developers.
#pragma once

namespace ravel {

class Game;

/// Adds the gallery and the theatre to the game, and a level script for their battles: with "Tank"
/// among a battle's `Elements`, a tank comes with every wave.
void addDeveloperScreens(Game& game);

}  // namespace ravel
