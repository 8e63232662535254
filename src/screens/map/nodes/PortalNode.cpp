/*
 * Leads a portal from waiting to ready to open. The saved time drives the first two steps: while
 * it lies ahead a countdown runs, and then becomeReady() lets the tap through. That tap opens the
 * places behind and moves the map past each of them.
 */
#include "screens/map/nodes/PortalNode.h"

#include "model/map/PortalWaits.h"
#include "services/outside/Notifications.h"
#include "services/sound/SoundManager.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

constexpr const char* ALERT = "BRIDGE_MENU";
constexpr const char* CLOSED_CLIP = "run";
constexpr const char* OPEN_CLIP = "stay";

}  // namespace

PortalNode::PortalNode(MapMenu& map, const NodeData& data, Standing standing)
    : MapNode(map, data, standing), portal_(addFigure("MapPortal", CLOSED_CLIP)) {
    addLockUnlessOpen(portal_);
    if (isPreview) return;
    listenToTaps();
    // 0 marks a portal that was already opened. Any other value is the end of its wait.
    const bool isOpen = saveData().time == 0;
    if (isOpen) {
        portal_->setSequence(OPEN_CLIP);
        showWays();
    } else if (portalWait(game, data) > 0) {
        addCountdown({0, 46}, saveData().time, [this] { becomeReady(); });
    } else {
        becomeReady();
    }
}

void PortalNode::becomeReady() {
    game.sounds.playSound("magic_teleport");
    isReady_ = true;
    portal_->setSequence(OPEN_CLIP);
    addAlert(ALERT, "alert_bridge", {}, ALERT);
}

void PortalNode::showMenu() {
    // Doesn't ask the clock, which may be a moment ahead of the countdown.
    if (!isReady_) return;
    // Cleared first, so a second tap can't open the portal again.
    isReady_ = false;
    game.notifications.remove(levelData.name);
    game.sounds.playSound("portal");
    removeAlert(ALERT);
    saveData().time = 0;
    openSuccessors();
    constexpr int GLIDE = 1000;
    map.ground.goToPoint(levelData.position, GLIDE);
    // Each glide starts when the one before ends. With two places behind the portal, they start at
    // 0, 1000 and 2000 ms.
    int delay = GLIDE;
    for (const std::string& next : levelData.levels) {
        map.ground.goToPoint(game.levels.getLevelDataFile(next).position, GLIDE, delay);
        delay += GLIDE;
    }
}

}  // namespace ravel
