// Figures that a window is about. They stand there larger than on any field, and are sharp all the
// same, since they are drawn for that: art/figures/large.json lists who is, and the clips that they
// play there.
#pragma once

#include "animation/BoneSprite.h"

namespace ravel {

class Game;

/// At the size of its track, without a clip and not playing. It may be a portrait.
Ref<BoneSprite> addLargeFigure(Game& game, Group& parent, std::string_view skin);

/// So many times as large as that unit is on the field, playing.
Ref<BoneSprite> addLargeUnit(Game& game, Group& parent, int type, float zoom);

/// For joy, without end. Of several, each hops at another time.
void cheer(Game& game, BoneSprite& figure);

}  // namespace ravel
