// A creature as lists show it: as large as its room allows, up to a limit.
#pragma once

#include "animation/BoneSprite.h"

namespace ravel {

class Game;

/// The room lies around `place`. It plays the clip. `largest` is a zoom of its size on the field;
/// it stays sharp up to MAX_SCALE.
Ref<BoneSprite> addUnitFigure(Game& game, Group& parent, int type, Vec2 place, Vec2 room,
                              std::string_view clip, float largest = 1);

}  // namespace ravel
