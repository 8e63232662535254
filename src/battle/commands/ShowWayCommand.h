// Shows the player the way that enemies will take: footprints run down a road, linger and fade.
#pragma once

namespace ravel {

class GameEngine;

void showWayCommand(GameEngine& battle, int line);

}  // namespace ravel
