#include "levels/badlands/Badlands.h"

namespace ravel::levels {

void addBadlands(BattleKinds& kinds) {
    kinds.elements.add("Maze", maze);
    kinds.brings["Maze"] = {.figures = {"Dick"}, .units = {12, 100}};
    kinds.elements.add("NewOne7", protest);
    kinds.elements.add("Brevery", brewery);
    kinds.elements.add("QOM", teleportPad);
    kinds.brings["QOM"] = {.figures = {"Dog"}, .units = {1, 41}};
}

}  // namespace ravel::levels
