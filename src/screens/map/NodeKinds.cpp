#include "screens/map/NodeKinds.h"

#include "battle/GameEngine.h"
#include "model/map/LevelBattle.h"
#include "model/map/LevelsManager.h"
#include "model/map/MapDefinitions.h"
#include "screens/results/BattleMenus.h"

namespace ravel {
namespace {

void showWinMenu(Game& game, GameEngine& battle, const BattleResult& result) {
    const int stars = starsFor(result.lives, result.monstersTotal);
    winLevel(game, battle.setup, stars);
    battle.mcMenuContainer->add<WinMenu>(game, stars);
}

void showLoseMenu(Game& game, GameEngine& battle, const BattleResult&) {
    battle.mcMenuContainer->add<LoseMenu>(game);
}

}  // namespace

const NodeScreens& screensOf(NodeKind kind) {
    using enum NodeKind;
    static const std::map<NodeKind, NodeScreens> KINDS{
        {level, {.winMenu = showWinMenu, .loseMenu = showLoseMenu}},
    };
    static const NodeScreens NONE;
    const auto found = KINDS.find(kind);
    return found == KINDS.end() ? NONE : found->second;
}

void showResultMenu(Game& game, GameEngine& battle, const BattleResult& result) {
    const NodeData* place = game.levels.definitions.find(battle.setup.node);
    const auto menu = result.isWon ? &NodeScreens::winMenu : &NodeScreens::loseMenu;
    const NodeScreens& own = screensOf(place ? place->type : NodeKind::level);
    const NodeScreens& shown = own.*menu ? own : screensOf(NodeKind::level);
    (shown.*menu)(game, battle, result);
}

}  // namespace ravel
