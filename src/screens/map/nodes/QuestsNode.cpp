#include "screens/map/nodes/QuestsNode.h"

#include "model/quests/QuestBoard.h"
#include "model/quests/TasksManager.h"
#include "screens/quests/TasksMenu.h"
#include "services/events/MapEvents.h"

namespace ravel {
namespace {

/// The board's button on the map.
constexpr const char* BOARD = "HERO_TASKS_MENU";

}  // namespace

QuestsNode::QuestsNode(MapMenu& map, const NodeData& data, Arrival arrival)
    : MapNode(map, data, arrival) {
    const Ref<BoneSprite> board = addFigure("Quests");
    stirNowAndThen(board, 180);
    addLock(board);
    if (isPreview) return;
    listenToTaps();
    const auto open = scope.guard([this] { showMenu(); });
    game.observer.dispatchEvent(ADD_MAP_BUTTON, {.name = BOARD, .back = open});
    callPlayer();
    if (game.tasks.replaceClaimedTasks()) addAlert(BOARD, "alertNewTask", {}, BOARD);
    if (isNew) addAlert(BOARD, "alertHeroTasks", {}, BOARD);
}

void QuestsNode::callPlayer() {
    if (isChestPaid(game)) addAlert(BOARD, "alertGetChest", {}, BOARD);
    if (isAnyCalling(game)) addAlert(BOARD, "alertQuestDone", {}, BOARD);
}

void QuestsNode::showMenu() {
    removeAlert(BOARD);
    const auto board = game.stage.add<TasksMenu>(game);
    board->closed.connect(scope, [this] { callPlayer(); });
}

}  // namespace ravel
