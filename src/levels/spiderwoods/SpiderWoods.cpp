#include "levels/spiderwoods/SpiderWoods.h"

#include "levels/StoryManager.h"

namespace ravel::levels {

void addSpiderWoods(BattleKinds& kinds) {
    kinds.elements.add("Spider1", woolTrail);
    kinds.elements.add("Spider2", widows);
    kinds.elements.add("Spider3", fullArmour);
    kinds.elements.add("Spider4", critics);
    kinds.elements.add("Spider5", darkPath);
    kinds.elements.add("Spider6", teaTime);
    kinds.elements.add("SpiderBoss", grannysDinner);
    kinds.brings["Spider1"] = {.units = {2, 36}};
    kinds.brings["Spider2"] = {.units = {82, 101}};
    kinds.brings["Spider3"] = {.units = {81, 101}};
    kinds.brings["Spider4"] = {.units = {83}};
    kinds.brings["SpiderBoss"] = {.figures = {"BossSpider"}, .units = {5, 81, 83, 85, 86}};
}

void findPage(GameEngine& battle, int page) { showNote(battle, "spiders", page); }

}  // namespace ravel::levels
