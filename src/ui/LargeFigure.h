// Figures that are shown much larger than on a field, for example in windows. They are sharp
// because they have pictures of their own for this size: art/figures/large.json lists the figures
// and their animations.
#pragma once

#include "animation/BoneSprite.h"

namespace ravel {

class Game;

/// Adds a figure or portrait in its normal size. It has no animation yet and doesn't play.
Ref<BoneSprite> addLargeFigure(Game& game, Group& parent, std::string_view skin);

/// Adds a unit with its standing animation, `zoom` times as large as on the field.
Ref<BoneSprite> addLargeUnit(Game& game, Group& parent, int type, float zoom);

/// Plays the cheering animation without end, from a random frame, so that several figures don't
/// jump in step.
void cheer(Game& game, BoneSprite& figure);

}  // namespace ravel
