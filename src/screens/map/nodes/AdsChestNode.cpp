/*
 * Draws a floating chest in one of two states: lid open while nothing can be won, lid closed with
 * a badge when an ad can be exchanged for prizes. update() works out the state from the save data
 * and the ads, and redraws the chest when it has changed. Ad news, late payments, the end of the
 * countdown and the handing out of prizes all lead back to it. showMenu() relies on the state that
 * update() left behind.
 */
#include "screens/map/nodes/AdsChestNode.h"

#include "model/map/AdsChests.h"
#include "model/map/LevelsManager.h"
#include "model/map/SideBattles.h"
#include "screens/cards/ShowCardsMenu.h"
#include "screens/settings/TesterTools.h"
#include "services/outside/AdNetwork.h"
#include "ui/AdBadge.h"
#include "ui/Ads.h"
#include "ui/Pay.h"

namespace ravel {
namespace {

constexpr Vec2 VIEW{200, 200};
/// y of the floating chest, a little above the water line at the lower edge of the view.
constexpr float AFLOAT = VIEW.y / 2 - 22;
// AFLOAT is 200 / 2 - 22 = 78, so this is 130, which is 30 below the view's lower edge. The chest
// starts here and rises.
constexpr float SUNK = AFLOAT + 52;
constexpr Vec2 BADGE{0, 26};
constexpr Vec2 RIPPLE{0.9F, 0.45F};
constexpr const char* LID_CLOSES = "close";

}  // namespace

AdsChestNode::AdsChestNode(MapMenu& map, const NodeData& data, Standing standing)
    : MapNode(map, data, standing) {
    const auto view = addAt<Container>({0, -VIEW.y / 2 + 10}, VIEW);
    chest_ = game.effects.createAnim(*view, "Chest", {0, SUNK});
    chest_->setPartVisible("Shadow", false);
    chest_->xScale = -chest_->xScale;  // mirrored, or the open lid would cover the bridge
    const auto ripple = game.effects.createAnimation(*this, "images/small/Water.png", {0, 10});
    ripple->xScale = RIPPLE.x;
    ripple->yScale = RIPPLE.y;
    scope.start(pulse(ripple));
    if (isPreview) return;
    listenToTaps(Rect::around({}, {140, 140}));
    game.ads.listen(scope, [this](AdNews) { update(); });
    game.shared<PayDoors>().paidLate.connect(scope, [this] { update(); });
    update();
}

void AdsChestNode::update() {
    const bool wasWaiting = isWaiting_;
    isWaiting_ = !isChestReady(game, levelData);
    const bool isWaitJustOver = wasWaiting && !isWaiting_;
    // `isWaiting_` starts as true, so the first call for a chest that is ready also counts as the
    // end of a wait. Ad news that comes later can't set `hadAd_` any more.
    if (isWaitJustOver) hadAd_ = game.ads.isReady();

    const bool couldBeOpened = canBeOpened_;
    canBeOpened_ = !isWaiting_ && hadAd_ && game.ads.isReady();

    const bool hasCountdown = countdown_ && !countdown_->isRemoved();
    if (isWaiting_ && !hasCountdown)
        countdown_ = addCountdown({0, 46}, saveData().time, [this] { update(); });

    // The motion must be running too, because the first call has to draw the chest even if
    // `canBeOpened_` keeps its value.
    const bool isShownAlready = canBeOpened_ == couldBeOpened && bobbing_.isActive();
    if (isShownAlready) return;
    if (!canBeOpened_) {
        floatWithOpenLid();  // an open, empty chest shows the player that he can't win anything now
        return removeAlert();
    }
    floatWithClosedLid();
    addAlert("CHEST_MENU", "alertChestOfDay", [this] {
        map.ground.goToPoint(levelData.position, 1000);
        removeAlert();
    });
}

void AdsChestNode::floatWithOpenLid() {
    if (badge_) badge_->removeSelf();
    badge_ = nullptr;
    chest_->setSequence(LID_CLOSES);
    chest_->pause();  // at the first frame, in which the lid is still open
    chest_->stopTweens();
    chest_->rotation = 12;
    bobbing_.cancel();
    bobbing_ = scope.start(bob(scope, chest_));
}

void AdsChestNode::floatWithClosedLid() {
    bobbing_.cancel();
    chest_->stopTweens();
    chest_->setSequence("stay");
    chest_->play();
    bobbing_ = scope.tween(chest_, ms(1000), {.y = AFLOAT, .rotation = 22},
                           {.ease = Ease::outBack, .delay = 500});
    if (badge_) return;
    badge_ = addAt<AdBadge>(BADGE, game);
    scope.tweenFrom(badge_, ms(1000), {.scale = 0.1F}, {.ease = Ease::outBack});
}

// Raises the chest to y = 78 in two seconds, then rocks it between 80 and 76 while it tilts
// between 8 and 16 degrees. The loop has no end of its own, so `bobbing_` must be cancelled before
// another motion starts.
Task AdsChestNode::bob(Scope& scope, Ref<Node> chest) {
    co_await scope.tween(chest, ms(2000), {.y = AFLOAT});
    for (;;) {
        co_await scope.tween(chest, ms(2000), {.y = AFLOAT + 2, .rotation = 8});
        co_await scope.tween(chest, ms(2000), {.y = AFLOAT - 2, .rotation = 16});
    }
}

void AdsChestNode::showMenu() {
    if (!isChestReady(game, levelData)) {
        return offerTesterReset(game, scope, [this] {
            endWait(game, levelData);
            countdown_->removeSelf();
            countdown_ = nullptr;
            update();
        });
    }
    if (!canBeOpened_) return;
    // `badge_` is set here, because floatWithClosedLid() adds it whenever update() makes
    // `canBeOpened_` true.
    const bool hasSeenBadge = game.stage.canMean(*badge_);
    if (!hasSeenBadge) return;
    removeAlert();
    // Captures nothing and finds the chest by its name, so the reward doesn't depend on this node.
    // Only `showPrizes` uses the node, and it is handed over together with `scope`.
    const auto openByName = [](Game& game, const std::string& chest) {
        return openChest(game, game.levels.getLevelDataFile(chest));
    };
    const auto showPrizes = [this](const std::vector<CardRecord>& prizes) {
        update();
        game.stage.add<ShowCardsMenu>(game, prizes);
    };
    watchAd(game, "Rew_DayChest", {Grant(openByName, levelData.name), scope, showPrizes});
}

}  // namespace ravel
