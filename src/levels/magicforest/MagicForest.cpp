/*
 * Links the names of the forest's battle elements to their script functions and lists what some
 * preload.
 */
#include "levels/magicforest/MagicForest.h"

#include "levels/UnitTypes.h"

namespace ravel::levels {

void addMagicForest(BattleKinds& kinds) {
    kinds.elements.add("MagicForest2", loneKnight);
    kinds.elements.add("MagicForest3", hiddenTrees);
    kinds.elements.add("VillageGossip", villageGossip);
    kinds.elements.add("OldTreeVisit", oldTreeVisit);
    kinds.elements.add("MagicForest7", oldTreeWarns);
    kinds.preloads["MagicForest2"] = {.units = {KNIGHT}};
    // Both scripts show the same figure, so they share one list.
    kinds.preloads["OldTreeVisit"] = kinds.preloads["MagicForest7"] = {.figures = {"TrentBig"}};
}

}  // namespace ravel::levels
