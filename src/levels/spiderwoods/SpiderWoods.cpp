/*
 * Registers each battle script of the spider woods under its key, together with what to load
 * beforehand, and binds `findPage` to the "spiders" notes.
 */
#include "levels/spiderwoods/SpiderWoods.h"

#include "levels/StoryManager.h"
#include "levels/UnitTypes.h"
#include "levels/spiderwoods/Granny.h"

namespace ravel::levels {

void addSpiderWoods(BattleKinds& kinds) {
    kinds.elements.add("Spider1", woolTrail);
    kinds.elements.add("Spider2", widows);
    kinds.elements.add("Spider3", fullArmour);
    kinds.elements.add("Spider4", critics);
    kinds.elements.add("Spider5", darkPath);
    kinds.elements.add("Spider6", teaTime);
    kinds.elements.add("SpiderBoss", grannysDinner);
    kinds.preloads["Spider1"] = {.units = {SHEEP, TAMSIN}};
    kinds.preloads["Spider2"] = {.units = {WIDOW, DUNSTAN}};
    kinds.preloads["Spider3"] = {.units = {SMALL_SPIDER, DUNSTAN}};
    kinds.preloads["Spider4"] = {.units = {TRAVELLER}};
    // Covers units that only appear during the battle: the sheep, the three broods from
    // `GrannysEgg.cpp` and the ladies of the warning scene. A new brood type belongs here too.
    kinds.preloads["SpiderBoss"] = {
        .figures = {"BossSpider"},
        .units = {Granny::FIZZY_SHEEP, SMALL_SPIDER, TRAVELLER, GREEN_SPIDER, LADY}};
}

void findPage(GameEngine& battle, int page) { showNote(battle, "spiders", page); }

}  // namespace ravel::levels
