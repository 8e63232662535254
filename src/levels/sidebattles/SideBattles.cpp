/*
 * Enters the scripts of two side battles under their element names, and what the giant's battle
 * preloads.
 */
#include "levels/sidebattles/SideBattles.h"

namespace ravel::levels {

void addSideBattles(BattleKinds& kinds) {
    kinds.elements.add("Avanpost1", outpostGuests);
    kinds.elements.add("IslendT5", giantInTheMaking);
    kinds.preloads["IslendT5"] = {.figures = {"Dick", "Dick2"}, .sheets = {"effects-islands"}};
}

}  // namespace ravel::levels
