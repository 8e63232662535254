/*
 * Registers four battle scripts and what to preload for them, and holds two helpers for Queen
 * Vesper's figure. A script and its preloads are tied together only by the same key, so both must
 * be renamed together.
 */
#include "levels/darkislands/DarkIslands.h"

#include "battle/GameEngine.h"
#include "battle/ai/Actions.h"
#include "levels/UnitTypes.h"

namespace ravel::levels {

void addDarkIslands(BattleKinds& kinds) {
    kinds.elements.add("darkElf1", captainsGrief);
    kinds.elements.add("darkElf4", souvenir);
    kinds.elements.add("darkElf6", queensRitual);
    kinds.elements.add("darkElf7", witches);
    kinds.preloads["darkElf1"] = {
        .figures = {"Hero1", "DarkElf5"}, .sheets = {"effects-map"}, .units = {DUNSTAN_ON_GUARD}};
    kinds.preloads["darkElf4"] = {.figures = {"Dl_boss"}};
    // The ritual creates all six figures itself and takes the sword's picture from the "items"
    // sheet.
    kinds.preloads["darkElf6"] = {
        .figures = {"Dl_boss", "Dl_ambal", "Dl_knight", "Dl_victim", "Dl_quin_ball", "Dl_v_soul"},
        .sheets = {"items"}};
    kinds.preloads["darkElf7"] = {.figures = {"Dl_boss", "Dl_witch"}, .units = {QUEENS_BROTHER}};
}

Ref<BoneSprite> addQueen(GameEngine& battle, Vec2 place) {
    const auto queen =
        battle.scope.own(battle.effects.createAnim(*battle.mcUnitsContainer, "Dl_boss", place));
    queen->xScale *= -1;
    return queen;
}

void showTeleport(GameEngine& battle, Vec2 feet) {
    battle.playSound("sndTp");
    // The y axis points down, so the effect appears 20 above the feet.
    battle.createEffect(TELEPORT_EFFECT, feet - Vec2{0, 20});
}

}  // namespace ravel::levels
