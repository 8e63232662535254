#include "screens/map/nodes/PortalNode.h"

#include "model/map/PortalWaits.h"
#include "services/outside/Notifications.h"
#include "services/sound/SoundManager.h"
#include "services/state/GameData.h"

namespace ravel {

PortalNode::PortalNode(MapMenu& map, const NodeData& data, Standing standing)
    : MapNode(map, data, standing), portal_(addFigure("MapPortal", "run")) {
    addLock(portal_);
    if (isPreview) return;
    listenToTaps();
    const Seconds wait = saveData().time == 0 ? 0 : portalWait(game, data);
    if (saveData().time == 0) {
        portal_->setSequence("stay");
        showWays();
    } else if (wait > 0) {
        addCountdown({0, 46}, saveData().time, [this] { becomeReady(); });
    } else {
        becomeReady();
    }
}

void PortalNode::becomeReady() {
    game.sounds.playSound("magic_teleport");
    portal_->setSequence("stay");
    addAlert("BRIDGE_MENU", "alert_bridge");
}

void PortalNode::showMenu() {
    if (saveData().time == 0 || saveData().time > game.data.getTime()) return;
    game.notifications.remove(levelData.name);
    game.sounds.playSound("portal");
    removeAlert();
    saveData().time = 0;
    openSuccessors();
    int start = 0;
    map.ground.goToPoint(levelData.position, 1000);
    for (const std::string& next : levelData.levels)
        map.ground.goToPoint(game.levels.getLevelDataFile(next).position, 1000, start += 1000);
}

}  // namespace ravel
