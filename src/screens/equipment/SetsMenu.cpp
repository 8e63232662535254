/*
 * Shows one offer at a time on a note, with buttons that buy it or open a room to try it on. The
 * constructor builds the parts that stay, and `showSet` replaces the part that depends on
 * `current_`. Nothing is paid for here: both ways of buying end in `bought`, and its listener has
 * to do the rest.
 */
#include "screens/equipment/SetsMenu.h"

#include "screens/cards/CardSets.h"
#include "screens/heroes/BuyHeroMenu.h"
#include "services/Localization.h"
#include "ui/Pay.h"

namespace ravel {
namespace {

constexpr Vec2 SIZE{404, 410};
constexpr float TITLE_Y = -172;
constexpr float CARDS_Y = -90;
constexpr float BUY_Y = 60;
constexpr float TRY_Y = 130;
constexpr float ARROW_X = 180;

}  // namespace

SetsMenu::SetsMenu(Game& game, const std::string& hero, std::vector<SetOffer> offers)
    : Scoped(game.screenScope), game_(game), hero_(hero), offers_(std::move(offers)) {
    add<Panel>(game.pictures.get("note"), SIZE);
    constexpr float WIDTH = 220;
    const Caption buy{.back = "btn-gold", .text = game.texts.getText("b_buy"), .width = WIDTH};
    buy_ = addAt<BtnNew>({0, BUY_Y}, game, buy, [this] { bought.emit(offers_[current_]); });
    buy_->name = "buy";
    // The check reads `current_` whenever it runs, so its answer follows the offer that is shown,
    // although the button stays the same.
    greyWhileOrdered(game, scope, buy_,
                     [this] { return orderOf(game_, hero_, offers_[current_]); });
    const Caption tryIt{.back = "btn-blue", .text = game.texts.getText("b_try"), .width = WIDTH};
    addAt<BtnNew>({0, TRY_Y}, game, tryIt, [this] { tryOn(); })->name = "try";
    if (offers_.size() > 1) {
        addAt<BtnNew>({-ARROW_X, 0}, game, "buttons/left", [this] { turnBy(-1); });
        addAt<BtnNew>({ARROW_X, 0}, game, "buttons/right", [this] { turnBy(1); });
    }
    // Comes after the buttons, because `showSet` uses `buy_`.
    showSet();
}

void SetsMenu::turnBy(int steps) {
    const auto count = static_cast<int>(offers_.size());
    // `%` keeps a minus sign, so `count` is added first. With three offers, a step of -1 from the
    // first gives (0 - 1 + 3) % 3 = 2, the last one.
    current_ = (static_cast<int>(current_) + steps + count) % count;
    showSet();
}

void SetsMenu::showSet() {
    if (set_) set_->removeSelf();
    set_ = add<Group>();
    buy_->setTapGuard(TapGuard::HastyPayment);
    const SetOffer& offer = offers_[current_];
    set_->addAt<Text>({0, TITLE_Y}, game_.texts.getText(offer.name),
                      game_.texts.brown(26, Face::Title).fitted(SIZE.x - 40));
    const Ref<Group> cards = makeCardFan(game_, game_.heroSets.cardsOf(offer.name));
    cards->y = CARDS_Y;
    cards->setScale(0.75F);
    set_->insert(cards);
    set_->add<Text>(priceTextOf(game_, offer), game_.texts.brown(28).fitted(220));
}

void SetsMenu::tryOn() {
    const auto menu = game_.stage.add<BuyHeroMenu>(game_, hero_, offers_, current_);
    // The player may choose another offer there than the one shown here, so the room's own choice
    // is passed on.
    menu->chosen.connect(scope, [this](const SetOffer& offer) { bought.emit(offer); });
}

}  // namespace ravel
