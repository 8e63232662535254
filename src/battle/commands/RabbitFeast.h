// Rabbits come for somebody who has just been killed, eat him and drag off what is left.
#pragma once

namespace ravel {

class GameUnit;

/// Takes the place of his corpse.
void feedToRabbits(GameUnit& man);

}  // namespace ravel
