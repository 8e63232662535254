// Keeps the line to the back end open while the player is on the map. When he comes back to the
// game it asks for the server's time, and connects anew if no answer comes. A battle beyond the
// first two lets go of the line; the next question after that connects again.
#pragma once

#include "model/Game.h"

namespace ravel {

struct BackEndReply;

/// The TIME of a reply, unless it makes no sense.
std::optional<Seconds> serverTime(const BackEndReply& reply);

/// From now to the end of the run. Once, after signing in.
void watchBackEnd(Game& game);

}  // namespace ravel
