// What is left when a unit dies: its figure cries out and plays the death, lies a moment and sinks
// into the ground. Flyers and spirits leave nothing. `deleteIt` takes a corpse away at once.
#pragma once

namespace ravel {

class GameUnit;

void createDeadMan(GameUnit& man);

}  // namespace ravel
