// Whatever opens by itself, be it an offer, a lesson or a prize that was left, asks here first, and
// only here. So nothing ever comes over what the player has opened, over whoever speaks to him, or
// in the middle of what the map has to show.
#pragma once

#include "engine/Task.h"
#include "engine/Token.h"
#include "model/Game.h"

namespace ravel {

/// No window is open or just leaving, no scene is told, no lesson is given, and no token of
/// `keepAttention` is held.
bool isPlayerFree(Game& game);
/// Until that is so. Of several that wait, whichever opens first keeps the others waiting.
Wait playerFree(Game& game);
/// While the token is held, the player doesn't count as free: for code that will show more in a
/// moment. Windows, scenes, helpers and hands need none.
[[nodiscard]] Token keepAttention(Game& game);

}  // namespace ravel
