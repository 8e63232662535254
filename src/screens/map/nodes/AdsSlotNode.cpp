/*
 * Shows a portal whose clip, countdown and alert follow the phase of the slot machine. The phase
 * lives in the save data: turnPhase() brings it up to date, update() compares it with `isReady_`
 * once a second, and showPhase() redraws the node.
 */
#include "screens/map/nodes/AdsSlotNode.h"

#include "model/map/SlotMachine.h"

namespace ravel {
namespace {

constexpr const char* ALERT = "ADS_SLOT_MENU";
constexpr const char* CLOSED_CLIP = "run";
constexpr const char* OPEN_CLIP = "stay";

}  // namespace

AdsSlotNode::AdsSlotNode(MapMenu& map, const NodeData& data, Standing standing)
    : MapNode(map, data, standing), portal_(addFigure("MapPortal", CLOSED_CLIP)) {
    addLockUnlessOpen(portal_, {0, 20});
    if (isPreview) return;
    listenToTaps();
    turnPhase(game, saveData());
    isReady_ = saveData().isReady;
    showPhase();
    // The machine's window also changes the phase, and may stay open for several phases. So the
    // portal checks every second.
    scope.every(ms(1000), [this] { update(); });
}

void AdsSlotNode::update() {
    turnPhase(game, saveData());
    const bool wasReady = isReady_;
    isReady_ = saveData().isReady;
    countdown_->setEnd(saveData().time);
    // A countdown that has run out needs a new one even if `isReady_` is the same as a second ago.
    const bool isNewPhase = isReady_ != wasReady || countdown_->isRemoved();
    if (isNewPhase) showPhase();
}

void AdsSlotNode::showPhase() {
    if (countdown_) countdown_->removeSelf();
    // Does nothing at its end, because the check in update() notices the new phase.
    countdown_ = addCountdown({-10, 62}, saveData().time, [] {});
    portal_->setSequence(isReady_ ? OPEN_CLIP : CLOSED_CLIP);
    if (isReady_) {
        addAlert(ALERT, "alertAdsSlot", {}, ALERT);
    } else {
        removeAlert(ALERT);
    }
}

}  // namespace ravel
