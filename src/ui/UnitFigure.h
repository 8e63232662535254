// The figure of a fighter or an enemy in a list, drawn as large as the available space allows.
#pragma once

#include "animation/BoneSprite.h"

namespace ravel {

class Game;

/// `place` is the centre of the space, and `room` its size. `clip` is the animation that is played.
/// `largest` limits the scale, relative to the unit's size on the field; up to MAX_SCALE the figure
/// stays sharp.
Ref<BoneSprite> addUnitFigure(Game& game, Group& parent, int type, Vec2 place, Vec2 room,
                              std::string_view clip, float largest = 1);

}  // namespace ravel
