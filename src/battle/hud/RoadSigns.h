// Where the signs at the ends of the roads stand: in view, and clear of the counters, the buttons,
// the heroes and the cards. The forge keeps building places clear of them: change `pulled_in` in
// its fields/screens.py too.
#pragma once

#include "engine/Geometry.h"
#include "engine/Scope.h"

namespace ravel {

class Node;
struct ScreenGeometry;

/// `indent`: how much of the field is seen on either side of the design area. `top`: what the sign
/// keeps from the upper edge where nothing else is.
Vec2 pulledIn(const ScreenGeometry& screen, Vec2 place, float indent, float top = 115);

/// Has `sign` take touches by `listen` once it could be seen. It comes up where players send their
/// heroes, and until then a finger there still means the field. The scope ends with the sign.
void onceSeen(Scope& scope, Node& sign, Callback listen);

}  // namespace ravel
