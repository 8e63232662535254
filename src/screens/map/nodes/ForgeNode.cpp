/*
 * Runs a forge that is idle, working or holding a finished card. The state is not stored here:
 * stateOf() derives it from the save data, and showState() rebuilds the countdown, the card and
 * the clip from it. Taps, alerts and the map button lead to showMenu(), which hands over a
 * finished card or opens the window. Closing that window, a late payment or the end of the
 * countdown leads to showState() again.
 */
#include "screens/map/nodes/ForgeNode.h"

#include "model/map/Forge.h"
#include "model/shop/PassManager.h"
#include "screens/cards/ForgeMenu.h"
#include "services/events/CardEvents.h"
#include "services/events/MapEvents.h"
#include "services/sound/SoundManager.h"
#include "ui/AdBadge.h"
#include "ui/CardModel.h"
#include "ui/Pay.h"

namespace ravel {
namespace {

constexpr const char* PASS_FORGE = "forge2";
constexpr const char* BUTTON = "FORGE_MENU";
constexpr Vec2 BESIDE_COUNTDOWN{-84, 0};

}  // namespace

ForgeNode::ForgeNode(MapMenu& map, const NodeData& data, Standing standing)
    : MapNode(map, data, standing), forge_(addFigure("Forge")) {
    const bool isForPass = data.name == PASS_FORGE;
    if (isForPass) addAt<Image>({0, -90}, game.pictures.get("crown"), 0.6F);
    const bool isJustBought = isForPass && isOpeningNow && !map.isOpenedNow(data.name);
    if (isJustBought) {
        forge_->saturation = LOCKED_SATURATION;  // the colours come back at the next visit
    } else {
        addLockUnlessOpen(forge_);
    }
    if (isPreview) return;
    listenToTaps();
    // A new card may complete a pair. This matters only to an idle forge, because showState() has
    // already announced a finished card.
    game.observer.addEventListener(scope, ADD_NEW_CARD, [this] {
        if (stateOf(game, saveData()) == ForgeState::Idle) callPlayer();
    });
    const bool needsPass = isForPass && game.passes.getDaysLeft(PASS_VIP) == 0;
    // This lock is kept apart from the one for a forge that isn't open yet: `lock_` also blocks
    // the window and the call to forge two cards.
    if (needsPass) {
        lock_ = addLock(forge_);
        game.observer.addEventListener(scope, VIP_PASS_BUY_EVENT, [this] {
            // The event may come again after the lock has gone, and a second map button must not
            // be added.
            if (!lock_) return;
            lock_->removeSelf();
            lock_ = nullptr;
            addMapButton();
            showState();
        });
    } else {
        addMapButton();
    }
    game.shared<PayDoors>().paidLate.connect(scope, [this] { showState(); });
    showState();
}

void ForgeNode::addMapButton() {
    game.observer.dispatchEvent(
        ADD_MAP_BUTTON, {.name = BUTTON, .back = scope.whileActive([this] { showMenu(); })});
}

void ForgeNode::showState() {
    if (countdown_) countdown_->removeSelf();
    if (card_) card_->removeSelf();
    countdown_ = nullptr;
    card_ = nullptr;
    const ForgeState state = stateOf(game, saveData());
    forge_->setSequence(state == ForgeState::Idle ? "stay" : "run");
    if (state == ForgeState::Working) {
        countdown_ = addCountdown({0, 0}, saveData().time, [this] { showState(); });
        const Seconds adPause = filmPause(game, saveData());
        countdown_->addAt<AdBadge>(BESIDE_COUNTDOWN, game, 0.4F, adPause);
    }
    if (state == ForgeState::Ready) showCard();
    callPlayer();
}

void ForgeNode::showCard() {
    card_ = addAt<Group>({0, -60});
    card_->name = "finished card";
    card_->add<Image>(game.pictures.get("cards/GlowYellow"), 0.34F);
    card_->add<CardModel>(game, *saveData().card)->setScale(0.6F);
    // The card first turns from 0 to -30 degrees, then swings between -30 and 30 without end. The
    // lambda holds its own reference, because `card_` may be empty or another card by then.
    scope.tween(card_, ms(500), {.rotation = -30}).then([this, card = card_] {
        scope.tween(card, ms(500), {.rotation = 30},
                    {.runs = Motion::FOR_EVER, .isPingPong = true});
    });
}

void ForgeNode::callPlayer() {
    const ForgeState state = stateOf(game, saveData());
    if (state == ForgeState::Ready) addAlert("FORGE_MENU_2", "alertCardReady");
    const bool isForgingPossible = state == ForgeState::Idle && !lock_ && isPairWaiting(game);
    if (isForgingPossible) addAlert(BUTTON, "alertHave2Cards");
}

void ForgeNode::showMenu() {
    removeAlert();
    // Comes before the check of `lock_`, so a finished card can be taken even without a pass.
    if (stateOf(game, saveData()) == ForgeState::Ready) {
        scope.start(handOverCard());
        return;
    }
    if (lock_) return;
    const auto window = game.stage.add<ForgeMenu>(game, saveData());
    window->closed.connect(scope, [this] {
        removeAlert();  // the player may have taken the card that the alert announced
        showState();
    });
}

/// Gives the player the finished card. If the forge is out of sight, the map moves there first,
/// because the player may have tapped an alert or the forge's button instead of the forge.
Task ForgeNode::handOverCard() {
    const LiveRect forgeArea = pointingArea();
    const bool isInSight = game.screen.visible().contains(forgeArea().centre());
    if (!isInSight) {
        map.ground.goToPoint(levelData.position, 500);
        // As long as the map's move takes, so the card is handed over in view.
        co_await ms(500);
    }
    // The player can tap again during the pause and start a second handover. If there is nothing
    // to collect, it ends here without a sound or a clip.
    if (!collectCard(game, saveData())) co_return;
    game.sounds.playSound("ui_card_take");
    const Ref<Group> card = card_;
    card_ = nullptr;  // otherwise showState would remove the card before it has faded
    if (card) scope.start(presentCard(card));
    showState();
    // Has to follow showState(), which sets a clip of its own and would replace this one.
    forge_->playOnce("stop");
}

/// Turns the card to the player, and gives him time to see which one it is.
Task ForgeNode::presentCard(Ref<Group> card) {
    // Ends the endless swing, which would otherwise work against the turn to 0. The card is then
    // visible for 300 + 1000 + 500 ms.
    card->stopTweens();
    co_await scope.tween(card, ms(300), {.rotation = 0});
    co_await ms(1000);
    co_await scope.tween(card, ms(500), {.alpha = 0.1F});
    card->removeSelf();
}

}  // namespace ravel
