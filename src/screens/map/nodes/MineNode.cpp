/*
 * Shows a mine as full or empty, and lets a tap on a full one take the gems and empty the picture.
 */
#include "screens/map/nodes/MineNode.h"

#include "model/map/Mines.h"
#include "screens/map/MineMenu.h"

namespace ravel {

MineNode::MineNode(MapMenu& map, const NodeData& data, Standing standing)
    : MapNode(map, data, standing) {
    // A preview is drawn full without asking for the gems, so the alert below must exclude it
    // separately.
    const bool isShownFull = isPreview || isFull();
    mine_ = add<Image>(game.pictures.get(isShownFull ? "map/mine-full" : "map/mine-empty"));
    addLockUnlessOpen(mine_, {30, 20});
    listenToTaps();
    if (isPreview || !isShownFull) return;
    addAlert("MINE_MENU", "alert_mind", [this] {
        // Plain `map` would name the constructor's parameter, which this lambda doesn't capture.
        this->map.ground.goToPoint(levelData.position, 500);
        removeAlert();
    });
}

bool MineNode::isFull() {
    return gemsReady(game, levelData) == levelData.as<node::Mine>().totalGems;
}

void MineNode::showMenu() {
    removeAlert();
    if (!isFull()) return MapNode::showMenu();
    takeGems(game, levelData);
    mine_->setPicture(game.pictures.get("map/mine-empty"));
    game.effects.createEffect(*this, "effNinjaBang", {-22, 12});
}

}  // namespace ravel
