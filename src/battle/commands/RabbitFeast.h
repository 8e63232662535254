// Rabbits that eat a dead unit.
#pragma once

namespace ravel {

class GameUnit;

/// Replaces the unit's corpse by its parts; rabbits come, eat some and drag others away.
void feedToRabbits(GameUnit& man);

}  // namespace ravel
