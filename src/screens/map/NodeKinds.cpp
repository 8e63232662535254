#include "screens/map/NodeKinds.h"

#include "battle/GameEngine.h"
#include "model/map/LevelBattle.h"
#include "model/map/LevelsManager.h"
#include "model/map/MapDefinitions.h"
#include "screens/results/BattleMenus.h"

namespace ravel {
namespace {

Callback settleWin(Game& game, GameEngine& battle, const BattleResult& result) {
    const int stars = starsFor(result.lives, result.monstersTotal);
    winLevel(game, battle.setup, stars);
    return [&game, &battle, stars] { battle.mcMenuContainer->add<WinMenu>(game, stars); };
}

Callback settleDefeat(Game& game, GameEngine& battle, const BattleResult&) {
    return [&game, &battle] { battle.mcMenuContainer->add<LoseMenu>(game); };
}

}  // namespace

const NodeScreens& screensOf(NodeKind kind) {
    using enum NodeKind;
    static const std::map<NodeKind, NodeScreens> KINDS{
        {level, {.win = settleWin, .lose = settleDefeat}},
    };
    static const NodeScreens NONE;
    const auto found = KINDS.find(kind);
    return found == KINDS.end() ? NONE : found->second;
}

Callback settleResult(Game& game, GameEngine& battle, const BattleResult& result) {
    const NodeData* place = game.levels.definitions.find(battle.setup.node);
    const auto outcome = result.isWon ? &NodeScreens::win : &NodeScreens::lose;
    const NodeScreens& own = screensOf(place ? place->type : NodeKind::level);
    const NodeScreens& screens = own.*outcome ? own : screensOf(NodeKind::level);
    return (screens.*outcome)(game, battle, result);
}

}  // namespace ravel
