// Keeps the connection to the server open while the player is on the map. When he returns to the
// game, it asks for the server's time, and connects again if no answer comes. A battle after the
// first two levels ends the connection; the next question opens it again.
#pragma once

#include "model/Game.h"

namespace ravel {

struct BackEndReply;

/// Returns the TIME of a reply, or nothing if it is impossible.
std::optional<Seconds> serverTime(const BackEndReply& reply);

/// Keeps the connection open until the program ends. To be called once, after signing in.
void watchBackEnd(Game& game);

}  // namespace ravel
