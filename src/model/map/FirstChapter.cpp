/*
 * Lists the first battles and starts one by name. A name can mean a level of the map or just a
 * battle definition, and the map comes first if both exist.
 */
#include "model/map/FirstChapter.h"

#include "model/Game.h"
#include "model/levels/LevelDefinitions.h"
#include "model/map/LevelBattle.h"
#include "model/map/LevelsManager.h"
#include "model/map/MapDefinitions.h"
#include "services/events/ScreenEvents.h"

namespace ravel {
namespace {

constexpr int BATTLE_COUNT = 10;

bool isOnMap(const Game& game, const std::string& level) {
    // The map has other kinds of nodes too, so a shop's name, for example, doesn't count as a
    // level.
    const NodeData* node = game.levels.definitions.find(level);
    return node && node->type == NodeKind::level;
}

}  // namespace

std::vector<const NodeData*> firstChapter(const Game& game) {
    std::vector<const NodeData*> levels;
    // The names run from `level1` to `level10`. The pointers lead to the map's definitions and own
    // nothing.
    for (int number = 1; number <= BATTLE_COUNT; ++number)
        levels.push_back(&game.levels.getLevelDataFile("level" + std::to_string(number)));
    return levels;
}

bool hasBattle(const Game& game, const std::string& level) {
    return isOnMap(game, level) || game.levelDefinitions.has(level);
}

void startBattle(Game& game, const std::string& level) {
    if (isOnMap(game, level)) {
        prepareLevel(game, level);
    } else {
        game.nextBattle = std::make_shared<BattleSetup>(playerSetup(game, level));
    }
    // The battle is prepared before the event, since the event asks for the screen that plays it.
    game.observer.dispatchEvent(SHOW_MENU, MENU_GAME);
}

}  // namespace ravel
