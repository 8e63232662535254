#include "screens/map/NodeKinds.h"

#include "battle/GameEngine.h"
#include "model/map/LevelsManager.h"
#include "model/map/MapDefinitions.h"
#include "screens/map/StartLevelMenu.h"
#include "screens/results/BattleMenus.h"

namespace ravel {
const NodeScreens& screensOf(NodeKind kind) {
    using enum NodeKind;
    static const std::map<NodeKind, NodeScreens> KINDS{
        {level,
         {.startDialog = [](Game& game, const NodeData& place) -> Ref<Window> {
              return game.stage.add<StartLevelMenu>(game, place);
          },
          .win = settleLevelWin,
          .lose = settleDefeat}},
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
