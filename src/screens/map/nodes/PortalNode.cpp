#include "screens/map/nodes/PortalNode.h"

#include "model/map/PortalWaits.h"
#include "services/outside/Notifications.h"
#include "services/sound/SoundManager.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

constexpr const char* ALERT = "BRIDGE_MENU";

}  // namespace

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
    isReady_ = true;
    portal_->setSequence("stay");
    addAlert(ALERT, "alert_bridge", {}, ALERT);
}

void PortalNode::showMenu() {
    // Not by the clock: it may be a moment ahead of the countdown.
    if (!std::exchange(isReady_, false)) return;
    game.notifications.remove(levelData.name);
    game.sounds.playSound("portal");
    removeAlert(ALERT);
    saveData().time = 0;
    openSuccessors();
    int start = 0;
    map.ground.goToPoint(levelData.position, 1000);
    for (const std::string& next : levelData.levels)
        map.ground.goToPoint(game.levels.getLevelDataFile(next).position, 1000, start += 1000);
}

}  // namespace ravel
