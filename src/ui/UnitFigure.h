// A creature as lists show it: as large as its room allows, but never larger than on the field.
#pragma once

#include "animation/BoneSprite.h"

namespace ravel {

class Game;

/// The room lies around `place`. It plays the clip.
Ref<BoneSprite> addUnitFigure(Game& game, Group& parent, int type, Vec2 place, Vec2 room,
                              std::string_view clip);

}  // namespace ravel
