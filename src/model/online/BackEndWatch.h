// Keeps the connection to the server open while the player is on the map. When the program is
// resumed there, it asks for the server's time, and connects again if no answer comes. A battle
// after the first two levels ends the connection; the next request opens it again.
#pragma once

#include "model/Game.h"

namespace ravel {

struct BackEndReply;

/// Returns the server's time from the field TIME of a reply. Returns nothing if that time is
/// impossible.
std::optional<Seconds> serverTime(const BackEndReply& reply);

/// Watches the connection until the program ends. To be called once, after the player has signed
/// in.
void watchBackEnd(Game& game);

}  // namespace ravel
