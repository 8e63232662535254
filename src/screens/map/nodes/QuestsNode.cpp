#include "screens/map/nodes/QuestsNode.h"

#include "model/quests/QuestBoard.h"
#include "model/quests/TasksManager.h"
#include "screens/quests/TasksMenu.h"
#include "services/events/MapEvents.h"

namespace ravel {
namespace {

// The first also marks the board's button on the map.
constexpr const char* BOARD = "HERO_TASKS_MENU";
constexpr const char* DONE = "HERO_QUEST_DONE";
constexpr const char* NEW = "HERO_TASKS_NEW";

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
    if (isNew) addAlert(BOARD, "alertHeroTasks", {}, BOARD);
    callPlayer();
    if (game.tasks.isNewTask()) addAlert(BOARD, "alertNewTask", {}, NEW);
}

void QuestsNode::callPlayer() {
    if (isChestPaid(game)) addAlert(BOARD, "alertGetChest", {}, BOARD);
    for (int level = 1; level <= TASK_LEVELS; ++level) {
        const Quest* quest = game.tasks.slot(level);
        if (quest && stateOf(game, *quest) == SlotState::Done)
            return addAlert(DONE, "alertQuestDone", {}, DONE);
    }
}

void QuestsNode::showMenu() {
    for (const char* alert : {NEW, DONE, BOARD}) removeAlert(alert);
    const auto board = game.stage.add<TasksMenu>(game);
    board->closed.connect(scope, [this] { callPlayer(); });
}

}  // namespace ravel
