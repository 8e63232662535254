/*
 * Shows a tower's ladder waits as a column of countdowns and turns each one that has ended into an
 * alert. Opening the tower clears both, and `menuCallBack` builds them anew through `showWaits`.
 */
#include "screens/map/nodes/TowerNode.h"

#include "model/map/TowerFloors.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

constexpr const char* ALERT = "TOWER_BRIDGE_MENU";
constexpr float WAITS_Y = 34;
constexpr float ROW_HEIGHT = 30;

}  // namespace

TowerNode::TowerNode(MapMenu& map, const NodeData& data, Standing standing)
    : MapNode(map, data, standing) {
    addLockUnlessOpen(add<Image>(game.pictures.get("map/tower")));
    listenToTaps();
    if (!isPreview) showWaits();
}

void TowerNode::showWaits() {
    if (waits_) waits_->removeSelf();
    waits_ = add<Group>();
    float y = WAITS_Y;
    for (const Seconds end : towerLadderTimes(game, levelData)) {
        const auto announceReady = [this] { addAlert(ALERT, "alertTowerBridgeReady", {}, ALERT); };
        if (end <= game.data.getTime()) {
            announceReady();
            continue;
        }
        // Only running waits take a row, so the column has no gaps: the first stands at 34, the
        // second at 64.
        waits_->addAt<Countdown>({0, y}, game, end, scope.whileActive(announceReady));
        y += ROW_HEIGHT;
    }
}

void TowerNode::showMenu() {
    waits_->removeChildren();
    removeAlert(ALERT);
    MapNode::showMenu();
}

}  // namespace ravel
