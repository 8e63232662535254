/*
 * Registers the scripts of this land under their element names. Three of them also list figures or
 * units to preload; "newLand5_mod" has no such entry of its own, unlike "newLand5".
 */
#include "levels/badlands/Badlands.h"

#include "levels/UnitTypes.h"

namespace ravel::levels {

void addBadlands(BattleKinds& kinds) {
    kinds.elements.add("Maze", maze);
    kinds.preloads["Maze"] = {.figures = {"Dick"}, .units = {HORACE, KNIGHT}};
    kinds.elements.add("NewOne7", protest);
    kinds.elements.add("Brevery", brewery);
    kinds.elements.add("QOM", teleportPad);
    kinds.preloads["QOM"] = {.figures = {"Dog"}, .units = {DOG, SMALL_ORC}};
    kinds.elements.add("newLand5", coast);
    kinds.elements.add("newLand5_mod", coastAtPeace);
    kinds.preloads["newLand5"] = {.figures = {"Star"}};
}

}  // namespace ravel::levels
