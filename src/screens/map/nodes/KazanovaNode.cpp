/*
 * Shows the state of the prize ladder as a heart, a countdown or a gift. showState() reads the
 * state from ladderState() and adds or removes what has changed, so it can be called at any time:
 * by the countdown, after a late payment, or when the window closes. A tap goes through
 * showMenu(), which takes the gift if there is one and otherwise opens the window, unless the
 * ladder is resting.
 */
#include "screens/map/nodes/KazanovaNode.h"

#include "model/map/PrizeLadder.h"
#include "model/map/SideBattles.h"
#include "screens/cards/KazanovaMenu.h"
#include "screens/cards/ShowCardsMenu.h"
#include "screens/settings/TesterTools.h"
#include "services/events/MapEvents.h"
#include "services/outside/AdNetwork.h"
#include "ui/Pay.h"

namespace ravel {
namespace {

constexpr const char* ALERT = "KAZANOVA_MENU";
constexpr Vec2 HEART{-25, -35};
constexpr Vec2 GIFT{0, 14};
constexpr Vec2 COUNTDOWN{0, 85};

}  // namespace

KazanovaNode::KazanovaNode(MapMenu& map, const NodeData& data, Standing standing)
    : MapNode(map, data, standing) {
    addLockUnlessOpen(add<Image>(game.pictures.get("map/heart-house")));
    if (isPreview) return;
    listenToTaps(Rect::around({}, {200, 200}));
    game.shared<PayDoors>().paidLate.connect(scope, [this] { showState(); });
    showState();
    // Stands here and not in showState(), so that the player is called when he comes to the map
    // and not at each refresh.
    if (ladderState(game, data) == LadderState::Open && game.ads.isReady())
        addAlert(ALERT, "alert_kazanova_start");
}

void KazanovaNode::showState() {
    if (countdown_) countdown_->removeSelf();
    countdown_ = nullptr;
    const LadderState state = ladderState(game, levelData);
    // With 5 steps, a `counter` of 5 means the top, but only when no offer is left to pick. Until
    // then the heart stays, even during a delivery.
    const bool isAtTop =
        saveData().counter >= std::ssize(ladderSteps(game, levelData)) && saveData().offer.empty();
    const bool canClimb =
        state == LadderState::Open || (state == LadderState::Delivering && !isAtTop);
    showHeart(canClimb);
    if (state == LadderState::Resting || state == LadderState::Delivering)
        countdown_ = addCountdown(COUNTDOWN, saveData().time, [this] { showState(); });
    if (state == LadderState::Resting) removeAlert();

    const bool hasArrived = state == LadderState::Arrived;
    if (!hasArrived) {
        if (gift_) gift_->removeSelf();
        gift_ = nullptr;
        return;
    }
    // The gift is already there, so a repeated call must not drop it again or renew an alert that
    // the player has dismissed.
    if (gift_) return;
    showGift();
    addAlert(ALERT, "alert_notification_kazanova", [this] {
        map.ground.goToPoint(levelData.position, 500);
        removeAlert();
    });
    // A window left open would still show the ladder as it was before the delivery. It isn't
    // closed under a running ad. Closing it calls showState() again, which stops at the check of
    // `gift_` above.
    if (window_ && !game.ads.isShowing()) window_->close();
}

void KazanovaNode::showMenu() {
    removeAlert();
    map.ground.goToPoint(levelData.position, 500);
    const LadderState state = ladderState(game, levelData);
    if (state == LadderState::Resting) {
        return offerTesterReset(game, scope, [this] {
            endWait(game, levelData);
            showState();
        });
    }
    if (state == LadderState::Arrived) return takeGift();
    const bool isOpenAlready = window_ && !window_->isRemoved();
    if (isOpenAlready) return;
    game.observer.dispatchEvent(OPEN_KAZANOVA);
    window_ = game.stage.add<KazanovaMenu>(game, levelData);
    window_->closed.connect(scope, [this] {
        window_ = nullptr;
        showState();
        game.observer.dispatchEvent(CLOSE_KAZANOVA);
    });
}

void KazanovaNode::takeGift() {
    // Must come before showState(), which would otherwise still find the delivery and keep the
    // gift.
    const std::vector<CardRecord> prizes = takeDelivery(game, levelData);
    showState();
    game.stage.add<ShowCardsMenu>(game, prizes);
}

// ---- heart and gift

void KazanovaNode::showHeart(bool isShown) {
    const bool wasShown = heart_ != nullptr;
    if (isShown == wasShown) return;
    if (isShown) {
        game.effects.createEffect(*this, "effNinjaBang", HEART);
        heart_ = addAt<Image>(HEART, game.pictures.get("map/heart"), 0.1F);
        // `heart_` must be set by now, because beat() stops as soon as it differs from the heart
        // it was given.
        scope.start(beat(heart_));
        return;
    }
    // Keeps the old heart for its 300 ms of shrinking, while `heart_` is emptied at once. A new
    // heart can then appear without waiting for the old one to go.
    const Ref<Image> heart = heart_;
    heart->stopTweens();
    scope.tween(heart, ms(300), {.scale = 0.1F}, {.ease = Ease::inBack}).then([this, heart] {
        game.effects.createEffect(*this, "effNinjaBang", HEART);
        heart->removeSelf();
    });
    heart_ = nullptr;  // ends `beat`
}

Task KazanovaNode::beat(Ref<Image> heart) {
    bool isLarge = false;
    while (heart == heart_) {
        const auto glow = addAt<Image>(HEART, game.pictures.get("mapMenu/map/HartGlow"), 0.1F);
        glow->toBack();
        glow->alpha = 0.5F;
        scope.tween(glow, ms(1000), {.scale = 1, .alpha = 0.1F}, {.ease = Ease::inQuad})
            .then([glow] { glow->removeSelf(); });
        // The heart grows from 0.1 to 0.4, then changes between 0.7 and 0.4 every 500 ms. A glow
        // lasts 1000 ms, so two of them overlap.
        co_await scope.tween(heart, ms(500), {.scale = isLarge ? 0.7F : 0.4F});
        isLarge = !isLarge;
    }
}

void KazanovaNode::showGift() {
    gift_ = addAt<Group>(GIFT);
    const auto shine = gift_->add<Image>(game.pictures.get("mapMenu/map/offers/Shine"), 0.6F);
    scope.tweenFrom(shine, ms(500), {.scale = 0.1F, .alpha = 0.1F}, {.delay = 300});
    // One turn takes 12 seconds, or 30 degrees a second.
    scope.tween(shine, ms(12'000), {.rotation = 360}, {.runs = Motion::FOR_EVER});
    const auto gift = gift_->add<Image>(game.pictures.get("map/gift"), 0.5F);
    scope.start(bob(gift));
}

Task KazanovaNode::bob(Ref<Image> gift) {
    // The gift drops from y = -150 to its place, and the dust rises only after it has landed.
    co_await scope.tweenFrom(gift, ms(300), {.y = -150});
    game.effects.createEffect(*this, "effDustBig", GIFT + Vec2{0, 24});
    // Checked once a round, after 2000 + 500 + 200 ms, so the loop may outlast the gift by a
    // moment. The reference in the parameter keeps the image valid until then.
    while (!gift->isRemoved()) {
        co_await ms(2000);
        co_await scope.tween(gift, ms(500), {.yScale = 0.55F}, {.ease = Ease::outBack});
        co_await scope.tween(gift, ms(200), {.yScale = 0.5F});
    }
}

}  // namespace ravel
