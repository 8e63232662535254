/*
 * Places the quest board and its map button, and keeps their alerts up to date. callPlayer()
 * checks for a paid chest and for quests that call, once when the map opens and again whenever the
 * board's window closes.
 */
#include "screens/map/nodes/QuestsNode.h"

#include "model/quests/QuestBoard.h"
#include "model/quests/TasksManager.h"
#include "screens/quests/TasksMenu.h"
#include "services/events/MapEvents.h"

namespace ravel {
namespace {

/// The name of the board's button. Alerts of this name also mark the button.
constexpr const char* BOARD = "HERO_TASKS_MENU";
constexpr const char* DONE = "HERO_QUEST_DONE";
constexpr const char* NEW = "HERO_TASKS_NEW";

}  // namespace

QuestsNode::QuestsNode(MapMenu& map, const NodeData& data, Standing standing)
    : MapNode(map, data, standing) {
    const Ref<BoneSprite> board = addFigure("Quests");
    playNowAndThen(board, 180);
    addLockUnlessOpen(board);
    if (isPreview) return;
    if (isOpeningNow) addAlert(BOARD, "alertHeroTasks", {}, BOARD);
    listenToTaps();
    const auto open = scope.whileActive([this] { showMenu(); });
    game.observer.dispatchEvent(ADD_MAP_BUTTON, {.name = BOARD, .back = open});
    callPlayer();
    // Not part of callPlayer(), so closing the window doesn't bring this alert back.
    if (game.tasks.isNewTask()) addAlert(BOARD, "alertNewTask", {}, NEW);
}

void QuestsNode::callPlayer() {
    if (isChestPaid(game)) addAlert(BOARD, "alertGetChest", {}, BOARD);
    if (isAnyCalling(game)) addAlert(DONE, "alertQuestDone", {}, DONE);
}

void QuestsNode::showMenu() {
    // All alerts go at the tap, even if their reason remains. callPlayer() restores those that
    // still hold after the window closes.
    for (const char* alert : {NEW, DONE, BOARD}) removeAlert(alert);
    const auto board = game.stage.add<TasksMenu>(game);
    board->closed.connect(scope, [this] { callPlayer(); });
}

}  // namespace ravel
