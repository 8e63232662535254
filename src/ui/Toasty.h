// An Easter egg of `ShareMenu`: a photo pops up at the bottom of the screen for a second, with the
// sound "Wow".
#pragma once

namespace ravel {

class Game;

void showToasty(Game& game);

}  // namespace ravel
