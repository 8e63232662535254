/*
 * Registers the script of the arenas' crystal as element "Survival".
 */
#include "levels/arenas/Arenas.h"

namespace ravel::levels {

void addArenas(BattleKinds& kinds) { kinds.elements.add("Survival", arenaCrystal); }

}  // namespace ravel::levels
