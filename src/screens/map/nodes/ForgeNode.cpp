#include "screens/map/nodes/ForgeNode.h"

#include "model/cards/Forge.h"
#include "model/shop/PassManager.h"
#include "screens/cards/ForgeMenu.h"
#include "services/events/CardEvents.h"
#include "services/events/MapEvents.h"
#include "services/sound/SoundManager.h"
#include "ui/AdBadge.h"
#include "ui/CardModel.h"

namespace ravel {
namespace {

constexpr const char* PASS_FORGE = "forge2";
constexpr const char* BUTTON = "FORGE_MENU";

}  // namespace

ForgeNode::ForgeNode(MapMenu& map, const NodeData& data, Arrival arrival)
    : MapNode(map, data, arrival),
      isClosed_(isPreview || (data.name == PASS_FORGE && game.passes.getDaysLeft(PASS_VIP) == 0)),
      forge_(addFigure("Forge")) {
    if (data.name == PASS_FORGE) addAt<Image>({0, -90}, game.pictures.get("crown"), 0.6F);
    if (isClosed_ && !isPreview) {
        forge_->saturation = 0.35F;
        addAt<Image>({30, -10}, game.pictures.get("map/lock"));
    }
    addLock(forge_);
    if (isPreview) return;
    listenToTaps();
    game.observer.addEventListener(scope, ADD_NEW_CARD, [this] { callPlayer(); });
    if (!isClosed_) {
        game.observer.dispatchEvent(ADD_MAP_BUTTON,
                                    {.name = BUTTON, .back = scope.guard([this] { showMenu(); })});
    }
    showState();
}

void ForgeNode::showState() {
    if (countdown_) std::exchange(countdown_, nullptr)->removeSelf();
    if (card_) std::exchange(card_, nullptr)->removeSelf();
    const ForgeState state = stateOf(game, saveData());
    forge_->setSequence(state == ForgeState::Idle ? "stay" : "run");
    if (state == ForgeState::Working) {
        countdown_ = addCountdown({0, 0}, saveData().time, [this] { showState(); });
        countdown_->addAt<AdBadge>({-84, 0}, game, 0.4F);
    }
    if (state == ForgeState::Ready) {
        card_ = addAt<CardModel>({0, -60}, game, *saveData().card);
        card_->setScale(0.6F);
        card_->rotation = -30;
        scope.tween(card_, ms(500), {.rotation = 30},
                    {.runs = Motion::FOR_EVER, .isPingPong = true});
    }
    callPlayer();
}

void ForgeNode::callPlayer() {
    const ForgeState state = stateOf(game, saveData());
    if (state == ForgeState::Ready) addAlert("FORGE_MENU_2", "alertCardReady");
    if (state == ForgeState::Idle && !isClosed_ && isPairWaiting(game))
        addAlert(BUTTON, "alertHave2Cards");
}

void ForgeNode::showMenu() {
    removeAlert();
    if (collectCard(game, saveData())) {
        game.sounds.playSound("ui_card_take");
        return showState();
    }
    if (isClosed_) return;
    const auto window = game.stage.add<ForgeMenu>(game, saveData());
    window->closed.connect(scope, [this] { showState(); });
}

}  // namespace ravel
