#include "levels/islands/Islands.h"

namespace ravel::levels {

void addIslands(BattleKinds& kinds) {
    kinds.elements.add("BossOctopus", octopusBoss);
    kinds.brings["BossOctopus"] = {.figures = {"BossOctopus", "BossOctopusTent"}, .units = {91}};
    kinds.elements.add("Meduza2", statueAvenue);
    kinds.elements.add("Meduza3", medusaBoss);
    kinds.elements.add("Meduza3Mod", statueGarden);
    kinds.brings["Meduza2"] = {.figures = {"Knight2", "Knight3"}};
    kinds.brings["Meduza3Mod"] = {.figures = {"Duza", "Knight", "Knight2", "Knight3"}};
    kinds.brings["Meduza3"] = {.figures = {"Duza", "Knight", "Knight2", "Knight3"}, .units = {8}};
}

}  // namespace ravel::levels
