// The description of a tower level before the player buys it: the warrior's values and skills.
// Colours show what is better or worse than in the level before.
#pragma once

#include "battle/towers/Tower.h"

namespace ravel {

/// Returns the content for a help bubble.
Ref<Group> warriorHelp(Game& game, const TowerCard& card, int level);

}  // namespace ravel
