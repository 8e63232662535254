// Scenes in which the whole battle turns out to be a game on a phone: somebody shakes enemies out
// of it, or plays tennis on it.
#pragma once

#include "engine/Handle.h"
#include "engine/Token.h"

namespace ravel {

class GameEngine;
class Group;

/// The picture behind the phone. It must be loaded before the battle.
inline constexpr const char* PHONE_BACKDROP = "rooms/hall.jpg";

/// Shakes out the `count` enemies that are nearest to the end of their roads, in two halves. They
/// pay their coins, but don't count as killed. Bosses and heroes among them stay. The battle
/// continues meanwhile, but it can't end, and the player can't touch it.
void shakeThemOut(GameEngine& battle, int count);

/// Somebody turns the phone off and plays a bad game of tennis on another one. Then the battle
/// returns, and `done` is called.
void playTennis(GameEngine& battle, Callback done = {});

/// Spinning pits appear at the bottom of the screen, and units fall into them, in `layer`. With
/// `isFriend`, these are the units of `team`, otherwise all others. The pits stay until the token
/// is deleted.
[[nodiscard]] Token pushUnitsDown(GameEngine& battle, Group& layer, int team, bool isFriend);

}  // namespace ravel
