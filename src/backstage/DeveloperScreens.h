// Screens that only developers see: the gallery and the theatre.
#pragma once

namespace ravel {

class Game;

/// Adds the gallery and the theatre to the game. From then on the `Elements` of a battle may
/// contain "Tank"; a tank then comes with every wave.
void addDeveloperScreens(Game& game);

}  // namespace ravel
