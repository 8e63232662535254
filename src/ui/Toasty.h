// Something unexpected peeks in from the bottom of the screen, and is gone before anybody can be
// sure.
#pragma once

namespace ravel {

class Game;

void showToasty(Game& game);

}  // namespace ravel
