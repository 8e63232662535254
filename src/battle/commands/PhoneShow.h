// The whole battle turns out to be a game on a phone, and somebody shakes it until enemies fall out
// at the bottom.
#pragma once

namespace ravel {

class GameEngine;

/// Behind it, while it is shaken.
inline constexpr const char* PHONE_BACKDROP = "rooms/hall.jpg";

/// Throws out those who have come farthest, half of them at the first shake. They pay their coins
/// and are gone without a death; bosses and heroes hold on, and nobody falls in their place. The
/// battle goes on meanwhile, but nothing can be touched, and its end waits.
void shakeThemOut(GameEngine& battle, int count);

}  // namespace ravel
