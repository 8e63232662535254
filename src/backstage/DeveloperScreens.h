// Screens that only developers see: the gallery and the theatre.
#pragma once

namespace ravel {

class Game;

/// Adds the gallery and the theatre to the game. Also makes tanks available to their battles: if a
/// battle's `Elements` contain "Tank", a tank comes with every wave.
void addDeveloperScreens(Game& game);

}  // namespace ravel
