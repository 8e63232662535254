// Puts up what a field shows before anybody is on it: the ground, its decorations and the marks at
// the exits; and has the pictures of all who will come read in the background.
#pragma once

namespace ravel {

class GameEngine;

void loadLevel(GameEngine& battle);

}  // namespace ravel
