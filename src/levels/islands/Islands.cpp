#include "levels/islands/Islands.h"

namespace ravel::levels {

void addIslands(BattleKinds& kinds) {
    kinds.elements.add("BossOctopus", octopusBoss);
    kinds.brings["BossOctopus"] = {.figures = {"BossOctopus", "BossOctopusTent"}, .units = {91}};
}

}  // namespace ravel::levels
