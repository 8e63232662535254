// What a tower's menu tells about a level before it is bought: the warrior's numbers and skills,
// with what that level changes set off in colour.
#pragma once

#include "battle/towers/Tower.h"

namespace ravel {

/// The content of a bubble.
Ref<Group> warriorHelp(Game& game, const TowerCard& card, int level);

}  // namespace ravel
