// The whole battle turns out to be a game on a phone, and somebody shakes it until enemies fall out
// at the bottom.
#pragma once

#include "engine/Handle.h"
#include "engine/Token.h"

namespace ravel {

class GameEngine;
class Group;

/// The picture behind the phone, which is read before the fight.
inline constexpr const char* PHONE_BACKDROP = "rooms/hall.jpg";

/// Throws out those who have come farthest, half of them at the first shake. They pay their coins
/// and are gone without a death; bosses and heroes hold on, and nobody falls in their place. The
/// battle goes on meanwhile, but nothing can be touched, and its end waits.
void shakeThemOut(GameEngine& battle, int count);

/// The phone is turned off, on another one somebody plays tennis, badly, and it is turned on again.
void playTennis(GameEngine& battle, Callback done = {});

/// Spinning pits rise at the bottom of the screen, and everybody of that team, or everybody else,
/// falls into them, in front of `layer`. They are there for as long as the token is held.
[[nodiscard]] Token pushUnitsDown(GameEngine& battle, Group& layer, int team, bool isFriend);

}  // namespace ravel
