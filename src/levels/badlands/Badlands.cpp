#include "levels/badlands/Badlands.h"

namespace ravel::levels {

void addBadlands(BattleKinds& kinds) {
    kinds.elements.add("Maze", maze);
    kinds.brings["Maze"] = {.figures = {"Dick"}, .units = {12, 100}};
}

}  // namespace ravel::levels
