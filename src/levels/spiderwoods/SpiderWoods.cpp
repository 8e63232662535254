#include "levels/spiderwoods/SpiderWoods.h"

#include "levels/StoryManager.h"

namespace ravel::levels {
namespace {

constexpr const char* DIARY = "spiders";

/// A page that was left lying is there again, whatever else happens.
template <void (*script)(GameEngine&, Scope&)>
void withDiary(GameEngine& battle, Scope& scope) {
    showUnreadNote(battle, DIARY);
    script(battle, scope);
}

}  // namespace

void addSpiderWoods(BattleKinds& kinds) {
    kinds.elements.add("Spider1", withDiary<woolTrail>);
    kinds.elements.add("Spider2", withDiary<widows>);
    kinds.elements.add("Spider3", withDiary<fullArmour>);
    kinds.elements.add("Spider4", withDiary<critics>);
    kinds.elements.add("Spider5", withDiary<darkPath>);
    kinds.elements.add("Spider6", withDiary<teaTime>);
    kinds.elements.add("SpiderBoss", withDiary<grannysDinner>);
    kinds.brings["Spider1"] = {.units = {2, 36}};
    kinds.brings["Spider2"] = {.units = {82, 101}};
    kinds.brings["Spider3"] = {.units = {81, 101}};
    kinds.brings["Spider4"] = {.units = {83}};
    kinds.brings["SpiderBoss"] = {.figures = {"BossSpider"}, .units = {5, 81, 83, 85, 86}};
}

void findPage(GameEngine& battle, int page) { showNote(battle, DIARY, page); }

}  // namespace ravel::levels
