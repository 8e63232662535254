#include "model/map/FirstChapter.h"

#include "model/Game.h"
#include "model/map/LevelBattle.h"
#include "model/map/LevelsManager.h"
#include "model/map/MapDefinitions.h"

namespace ravel {
namespace {

constexpr int BATTLE_COUNT = 10;

}  // namespace

std::vector<const NodeData*> firstChapter(const Game& game) {
    std::vector<const NodeData*> levels;
    for (int number = 1; number <= BATTLE_COUNT; ++number)
        levels.push_back(&game.levels.getLevelDataFile("level" + std::to_string(number)));
    return levels;
}

void startBattle(Game& game, const std::string& level) {
    const NodeData* node = game.levels.definitions.find(level);
    const bool isOnMap = node && node->type == NodeKind::level;
    if (isOnMap) {
        prepareLevel(game, level);
    } else {
        game.nextBattle = std::make_shared<BattleSetup>(playerSetup(game, level));
    }
    game.observer.dispatchEvent(SHOW_MENU, MENU_GAME);
}

}  // namespace ravel
