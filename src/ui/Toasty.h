// A joke beside the fireworks of `ShareMenu`: a photo pops up at the lower edge of the screen for a
// second, and says "Wow".
#pragma once

namespace ravel {

class Game;

void showToasty(Game& game);

}  // namespace ravel
