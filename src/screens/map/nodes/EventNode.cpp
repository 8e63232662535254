/*
 * Shows a gate that is open or closed, with a countdown to the next change. showPhase() asks
 * visitEvent() for the phase and its end, and the countdown calls it again when that end comes. A
 * prize that is still on offer goes before the battles: it is offered once the player is free, or
 * at his next tap.
 */
#include "screens/map/nodes/EventNode.h"

#include "model/map/TimeEvents.h"
#include "screens/cards/SelectOne.h"
#include "services/events/MapEvents.h"
#include "ui/Attention.h"

namespace ravel {
namespace {

constexpr const char* ALERT = "TIME_EVENT";
constexpr const char* CLOSED_CLIP = "run";
constexpr const char* OPENING_CLIP = "go";
constexpr const char* OPEN_CLIP = "stay";
constexpr Vec2 COUNTDOWN{0, 62};
constexpr Rect GATE = Rect::around({0, -50}, {200, 200});

}  // namespace

EventNode::EventNode(MapMenu& map, const NodeData& data, Standing standing)
    : MapNode(map, data, standing), gate_(addFigure("TimePortal", CLOSED_CLIP)) {
    if (isPreview) return;
    listenToTaps(GATE);
    showPhase();
    // After the last win, the player left without picking his prize.
    if (!saveData().offer.empty()) scope.start(offerLeftPrize());
}

void EventNode::showPhase() {
    const auto [isOpen, end] = visitEvent(game, levelData);
    isOpen_ = isOpen;
    // Only the first call finds no countdown. Later calls come from the countdown itself, and then
    // neither the fade nor the opening clip is wanted.
    const bool isFirstTime = !countdown_;
    if (countdown_) countdown_->removeSelf();
    countdown_ = addCountdown(COUNTDOWN, end, [this] { showPhase(); });
    if (isFirstTime) scope.tweenFrom(countdown_, ms(500), {.alpha = 0});
    const bool isGateOpening = isOpen && isOpeningNow && isFirstTime;
    if (isGateOpening) {
        gate_->playOnce(OPENING_CLIP);
    } else {
        gate_->setSequence(isOpen ? OPEN_CLIP : CLOSED_CLIP);
    }
    // The old alert carries the end of the phase before, so it goes even if the gate stays open.
    removeAlert(ALERT);
    if (isOpen) addAlert(ALERT, "alert_time_event", {}, ALERT, end);
}

void EventNode::showMenu() {
    // Comes before the check of the gate, so that the player can still pick his prize after the
    // gate has closed.
    if (!saveData().offer.empty()) return offerPrize();
    // Uses `isOpen_` instead of the clock, which may be a moment ahead of the countdown that the
    // player sees.
    if (!isOpen_) return;
    removeAlert(ALERT);
    map.ground.goToPoint(levelData.position, 1000);
    MapNode::showMenu();
}

Task EventNode::offerLeftPrize() {
    co_await playerFree(game);
    // A tap may have led to the prize during the wait, so the offer is checked again.
    if (!saveData().offer.empty()) offerPrize();
}

void EventNode::offerPrize() {
    const bool isChoosing = choice_ && !choice_->isRemoved();
    if (isChoosing) return;
    const std::vector<std::string> offer = eventOffer(game, levelData);
    choice_ = game.stage.add<SelectOne>(
        game, offer, [this](const auto& card) { pickEventPrize(game, levelData, card); });
}

}  // namespace ravel
