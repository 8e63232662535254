// What is left when a unit dies: its figure plays the death, lies a moment and fades.
#pragma once

namespace ravel {

class GameUnit;

void createDeadMan(GameUnit& man);

}  // namespace ravel
