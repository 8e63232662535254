// Positions for signs at the ends of roads. The signs stay within the screen and don't cover
// counters, buttons, heroes and cards. tools/forge uses the same rules to place towers, so change
// `pulled_in` in its makers/fields/screens.py as well.
#pragma once

#include "engine/Geometry.h"
#include "engine/Scope.h"

namespace ravel {

class Node;
struct ScreenGeometry;

/// Returns `place`, moved as far as necessary for a sign there to be on the screen and to cover no
/// controls. `indent`: visible width of the field on each side of the design area. `top`: minimum
/// distance from the upper edge, where no counters or buttons are.
Vec2 pulledIn(const ScreenGeometry& screen, Vec2 place, float indent, float top = 115);

/// Calls `listen` as soon as the player can have noticed the sign; `listen` should make the sign
/// react to touches. An earlier touch at this place is meant for the field, for example to send a
/// hero. The scope must end together with the sign.
void onceSeen(Scope& scope, Node& sign, Callback listen);

}  // namespace ravel
