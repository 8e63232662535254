// Shows the player the road that enemies will take: footprints appear along it and fade.
#pragma once

namespace ravel {

class GameEngine;

void showWayCommand(GameEngine& battle, int line);

}  // namespace ravel
