/*
 * Registers the island battles: `elements` maps a layout name to the script that runs it, and
 * `preloads` lists under the same name the figures, sheets and unit types for it. `addIslands` is
 * the entry point and calls the two helpers for islands whose layouts share code.
 */
#include "levels/islands/Islands.h"

#include "levels/UnitTypes.h"
#include "levels/islands/Props.h"

namespace ravel::levels {
namespace {

void addCooksIsland(BattleKinds& kinds) {
    for (const char* layout : {"Pudge1", "Pudge2", "Pudge3", "Pudge4", "Pudge5"}) {
        // Capturing the pointer by value is enough, because it points to a string literal that
        // outlives the loop.
        kinds.elements.add(layout, [layout](GameEngine& battle, Scope& scope) {
            cooksIsland(battle, scope, layout);
        });
        kinds.preloads[layout] = {.sheets = {"effects-islands"}};
    }
    // This must follow the loop, which assigns whole entries and would erase the figures. Only
    // "Pudge1" can play the cook's welcome.
    kinds.preloads["Pudge1"].figures = {"PudgeCook"};
}

void addPiratesIsland(BattleKinds& kinds) {
    kinds.elements.add("IslendT1", piratesIsland);
    kinds.preloads["IslendT1"] = {.figures = {"DavyJones"}, .sheets = {"effects-islands"}};
    for (const char* layout : {"IslendT2", "IslendT3", "IslendT4"}) {
        // These layouts only place props and start no tasks, so the scope stays unnamed.
        kinds.elements.add(layout,
                           [layout](GameEngine& battle, Scope&) { placeProps(battle, layout); });
        kinds.preloads[layout] = {.sheets = {"effects-islands"}};
    }
}

}  // namespace

void addIslands(BattleKinds& kinds) {
    kinds.elements.add("BossOctopus", octopusBoss);
    kinds.preloads["BossOctopus"] = {.figures = {"BossOctopus", "BossOctopusTent"},
                                     .units = {STARFISH}};
    kinds.elements.add("Meduza1", invitation);
    kinds.elements.add("Meduza2", statueAvenue);
    kinds.elements.add("Meduza3", medusaBoss);
    kinds.elements.add("Meduza3Mod", statueGarden);
    kinds.preloads["Meduza2"] = {.figures = {"Knight2", "Knight3"}};
    kinds.preloads["Meduza3Mod"] = {.figures = {"Duza", "Knight", "Knight2", "Knight3"}};
    // `medusaBoss` itself creates DUNSTAN_POLISHED when the last wave begins.
    kinds.preloads["Meduza3"] = {.figures = {"Duza", "Knight", "Knight2", "Knight3"},
                                 .units = {DUNSTAN_POLISHED}};
    kinds.elements.add("ReaderArrives", readerArrives);
    kinds.preloads["ReaderArrives"] = {
        .figures = {"Octopus", "OrkSmall", "OrkArmored", "Turtle", "FrogMage"}, .units = {TAMSIN}};
    kinds.elements.add("BridgeQuarrel", bridgeQuarrel);
    addCooksIsland(kinds);
    addPiratesIsland(kinds);
}

}  // namespace ravel::levels
