// All screens except the battle.
#pragma once

namespace ravel {
class Game;
}

namespace ravel::screens {

/// Registers the screens by name, so that they can be opened, and connects the shop, map buttons
/// and banners that appear above them.
void registerAll(Game& game);

}  // namespace ravel::screens
