// Tells whether the player is free for something that opens by itself, such as an offer, a lesson
// or an unclaimed prize. All such code asks here and nowhere else, so nothing covers an open
// window, a dialogue or news on the map.
#pragma once

#include "engine/Task.h"
#include "engine/Token.h"
#include "model/Game.h"

namespace ravel {

/// True if no window is open or closing, no dialogue or lesson is running, and no token of
/// `keepAttention` exists.
bool isPlayerFree(Game& game);
/// Waits until the player is free. If several callers wait, the first one to open something makes
/// the others wait longer.
Wait playerFree(Game& game);
/// While the token exists, the player doesn't count as free. For code that will open something in a
/// moment. Windows, dialogues, helpers and pointing hands count without a token.
[[nodiscard]] Token keepAttention(Game& game);

}  // namespace ravel
