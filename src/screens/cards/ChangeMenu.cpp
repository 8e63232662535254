/*
 * A card laid into the slot brings up a button, and the ad behind it pays for exchanging that
 * card. The tray's signals drive this: laying a card in calls offerSwap, taking it out calls
 * removeOffer. After an exchange, showReceived hides the shelf, presents the new card until the
 * player takes it, and then has fillStrip rebuild the strip from the model. showing_ is active
 * while that task runs and keeps a second display, or a refill after a late payment, from cutting
 * in.
 */
#include "screens/cards/ChangeMenu.h"

#include "model/cards/CardExchange.h"
#include "screens/cards/CardInfoMenu.h"
#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/events/CardEvents.h"
#include "services/outside/AdNetwork.h"
#include "services/sound/SoundManager.h"
#include "ui/Ads.h"
#include "ui/CardModel.h"
#include "ui/Pay.h"
#include "ui/Shelf.h"

namespace ravel {
namespace {

constexpr Vec2 SLOT{0, -100};
constexpr Vec2 BUTTON{0, 60};

}  // namespace

ChangeMenu::ChangeMenu(Game& game)
    : Room(game, "market", game.texts.getText("fortune_menu")), hadAd_(game.ads.isReady()) {
    body->addAt<Text>({0, -264}, game.texts.getText("fortune_menu_sub_text"),
                      game.texts.light(26).wrapped(720));
    body->addAt<Text>({0, -218}, game.texts.getText("fortune_menu_text"),
                      game.texts.light(20).wrapped(600).evened());
    // The seat belongs to the body and not to the shelf, so it stays in place when showReceived
    // lets the shelf sink.
    const auto seat = body->addAt<Group>(SLOT);
    seat->name = "slot";
    seat->add<Image>(game.pictures.get("seat-card"));

    shelf_ = body->addAt<Group>(CORNER);
    overlay_ = std::make_shared<Group>();
    cards_ = addCardShelf(game, *shelf_, overlay_, CardTray::Return::SamePlace);
    cards_->addSlot({.view = seat, .name = seat->name});
    closeOnTouchBeside(Beside::Tapped, 0);
    // The constructor's parameter hides the member `game`, and these lambdas capture only `this`,
    // hence `this->game`.
    cards_->tapped.connect(scope, [this](const TrayItem& item) {
        if (!item.isOutOfStrip) this->game.stage.add<CardInfoMenu>(this->game, item.card());
    });
    cards_->laidIn.connect(scope, [this](const TrayItem& item, const TraySlot&) {
        offerSwap(item.card());
        this->game.observer.dispatchEvent(ADD_FORGE_CARD, item.card());
    });
    cards_->takenOut.connect(scope, [this](const TrayItem&, const TraySlot&) {
        removeOffer();
        // A card can also leave the slot without the player's hand, and then the offer goes but no
        // event is sent.
        if (cards_->isHolding()) this->game.observer.dispatchEvent(TAKE_SLOT_CARD_EVENT);
    });
    fillStrip();
    game.shared<PayDoors>().paidLate.connect(whileOpen, [this] {
        if (showing_.isActive()) return;  // the strip is filled again when the swap has been shown
        removeOffer();
        fillStrip();
    });
    game.analytics.send(DataSender::FORGE_OPEN);
}

// Clears the tray first, so it can be called again at any time without showing cards twice. The
// last step undoes the setActive(false) of showReceived.
void ChangeMenu::fillStrip() {
    cards_->clear();
    for (const Card& card : exchangeableCards(game)) cards_->addCard(card);
    raiseShelf(scope, shelf_, CORNER.y);
    slideIn(game, scope, cards_, {.delay = 400});
    cards_->setActive(true);
}

// Removes the former offer first, so that there is at most one button and it belongs to the card
// now in the slot.
void ChangeMenu::offerSwap(const Card& given) {
    removeOffer();
    const Caption caption{.icon = "watch-film", .text = game.texts.getText("free")};
    const auto show = [this](const Card& received) {
        // An earlier swap may still be on display, because its ad ended late. The strip is refilled
        // afterwards and then contains this card, too.
        const bool isShowingAnother = showing_.isActive();
        if (isShowingAnother) return;
        showing_ = scope.start(showReceived(received));
    };
    const auto button = body->addAt<AdButton>(BUTTON, game, caption, "Rew_Card_CHANGE",
                                              Deed(Grant(exchangeCard, given), scope, show));
    button->allow(hadAd_);
    button->name = "swap";
    swapButton_ = button;
}

void ChangeMenu::removeOffer() {
    if (swapButton_) swapButton_->removeSelf();
    swapButton_ = nullptr;
}

// Takes the card by value, because a reference could dangle once the task has been suspended.
Task ChangeMenu::showReceived(Card card) {
    allowClosing(false);
    cards_->setActive(false);
    removeOffer();
    game.sounds.tSound(scope, "ui_win_button", 100);
    // The given card stays in the slot until the shelf is down. The tray is then cleared and the
    // new card added at the same place with no wait in between, so the one seems to turn into the
    // other.
    co_await sinkShelf(scope, shelf_);
    game.sounds.playSound("putCardSlot");
    game.effects.createEffect(*body, "zerg/CardBack", SLOT);
    cards_->clear();
    const auto shown = body->addAt<CardModel>(SLOT, game, card);
    shown->name = "new card";
    const auto take = body->addAt<BtnNew>(
        BUTTON, game, Caption{.icon = "cards", .text = game.texts.getText("b_collect")}, nullptr);
    take->name = "take";
    // The button and the card itself both end the wait. The signal lives as long as the task's
    // frame, so their handlers may refer to it while the task is suspended.
    Signal<> taken;
    take->returnFunction = [&taken] { taken.emit(); };
    shown->onTap([&taken] { taken.emit(); });
    co_await emitted(taken);
    take->removeSelf();
    game.sounds.playSound("ui_card_take");
    co_await scope.tween(shown, ms(1000), {.y = GH / 2 + 100, .scale = 2, .alpha = 0.1F},
                         {.ease = Ease::inBack});
    shown->removeSelf();
    fillStrip();
    allowClosing();
}

// The analytics use the forge's events for the swap stall.
void ChangeMenu::onClose() {
    game.analytics.progressEvent("65_grader_close");
    game.analytics.send(DataSender::FORGE_CLOSE);
}

}  // namespace ravel
