#include "levels/arenas/Arenas.h"

namespace ravel::levels {

void addArenas(BattleKinds& kinds) {
    kinds.elements.add("Survival", arenaCrystal);
    kinds.brings["Survival"] = {.files = {"images/other/Krystal.png"}};
}

}  // namespace ravel::levels
