/*
 * Builds a shop room with wares on a scrolling wall and the player's own cards on a shelf below
 * it. A tap on a ware's button leads to buy(), which hands pay() a price, a grant that changes the
 * game's data and a callback that animates this room. That callback looks for the bought card on
 * the shelf, which the ADD_NEW_CARD listener keeps in step with the player's cards. The ware's
 * picture then moves to the overlay, flies to its place and gives way to the card on the shelf.
 */
#include "screens/cards/BuyCardsMenu.h"

#include <ranges>

#include "model/cards/Album.h"
#include "model/cards/CardManager.h"
#include "model/cards/CardTypes.h"
#include "model/map/CardsShop.h"
#include "model/map/LevelsManager.h"
#include "screens/cards/CardInfoMenu.h"
#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/events/CardEvents.h"
#include "services/sound/SoundManager.h"
#include "ui/CardModel.h"
#include "ui/Counter.h"
#include "ui/Pay.h"
#include "ui/Shelf.h"

namespace ravel {
namespace {

/// The wall is this much narrower than the screen, so that cards disappear behind the posts at its
/// sides.
constexpr float POSTS_WIDTH = 20;
constexpr float WALL_HEIGHT = 380;
constexpr float MARGIN = 100;
constexpr float WALL_Y = -62;
constexpr Vec2 WARE{196, 350};
// Neighbouring wares stand 216 apart, which leaves a gap of 20 between them.
constexpr float WARE_STEP = WARE.x + 20;
constexpr float CARD_SCALE = 1.55F;
constexpr Vec2 PRICE{0, 66};

}  // namespace

BuyCardsMenu::BuyCardsMenu(Game& game, const NodeData& shop)
    : Room(game, "market", game.texts.getName(shop.name, "Levels")), shop_(shop) {
    showGems([&game] { openGemShop(game); });
    wall_ = body->addAt<Scroller>({0, WALL_Y}, game, Vec2{}, Axis::X);
    wall_->isCentred = true;
    // The wall starts with an empty size, because this callback derives its width from the current
    // screen.
    followScreen(game, *wall_,
                 [this] { wall_->setSize({this->game.screen.GWS - POSTS_WIDTH, WALL_HEIGHT}); });
    for (const auto& item : itemsOnSale(game, shop)) addWare(item);
    constexpr Duration AT_ONCE{};
    layOut(AT_ONCE);

    const auto screen = body->addAt<Group>(CORNER);
    // The overlay has to exist before the flight and the shelf, since both are built with it.
    overlay_ = std::make_shared<Group>();
    flight_.emplace(game, scope, overlay_);
    cards_ = addCardShelf(game, *screen, overlay_, CardTray::Return::BesideLike);
    cards_->tapped.connect(scope, [this](const TrayItem& item) {
        this->game.stage.add<CardInfoMenu>(this->game, item.card());
    });
    for (const Card& card : sortCardsByType(game.cardDefinitions, game.cards.getMyCards()))
        cards_->addCard(card);
    // The bought card must reach the shelf through this listener before buy() shows the purchase,
    // because buy() searches the shelf for it.
    game.observer.addEventListener(whileOpen, ADD_NEW_CARD,
                                   [this] { cards_->addMissing(this->game.cards.getMyCards()); });
    raiseShelf(scope, screen, CORNER.y);
    slideIn(game, scope, cards_, {.delay = 400, .time = ms(1000), .isSilent = true});
    game.analytics.send(DataSender::CARDS_SHOP_OPEN);
}

void BuyCardsMenu::addWare(const node::CardsShop::Item& item) {
    const auto ware = std::make_shared<Ware>(item, wall_->content->add<Group>());
    wares_.push_back(ware);
    ware->view->add<Panel>(game.pictures.get("note"), WARE);
    const CardRecord card = game.cardTypes.getCardByName(item.card);
    ware->card = ware->view->addAt<CardModel>({0, -64}, game, card);
    ware->card->setScale(CARD_SCALE);
    // The handle is kept so that buy() can cancel this tap while the button and the picture still
    // exist.
    ware->info = ware->card->onTap([this, card] { game.stage.add<CardInfoMenu>(game, card); });
    ware->view->addAt<Panel>(PRICE, game.pictures.get("price-tag"), Vec2{130, 0});
    const auto price = ware->view->addAt<Text>(PRICE + Vec2{13, 0}, std::to_string(item.price),
                                               game.texts.light(24, Face::Counter));
    addIconBefore(game, *ware->view, *price, "gem", 0.46F);
    const Caption caption{
        .back = "btn-gold", .text = game.texts.getText("b_buy"), .width = WARE.x - 16};
    // The ware holds its button, so the callback takes a weak pointer. A strong one would make the
    // ware and its button keep each other alive.
    ware->button =
        ware->view->addAt<BtnNew>({0, 127}, game, caption, [this, weakWare = std::weak_ptr(ware)] {
            if (const Ref<Ware> tapped = weakWare.lock()) buy(tapped);
        });
    ware->button->setTapGuard(TapGuard::HastyPayment);
    ware->button->name = "buy " + item.card;
}

// Places the wares from left to right, at once if the time is zero and by sliding otherwise. The
// first centre is at 100 + 98 = 198, the next ones at 414 and 630, so three wares need a length of
// 630 + 98 + 100 = 828.
void BuyCardsMenu::layOut(Duration time) {
    float x = MARGIN + WARE.x / 2;
    for (const Ref<Ware>& ware : wares_) {
        ware->view->y = WALL_HEIGHT / 2;
        if (time.count == 0) {
            ware->view->x = x;
        } else {
            scope.tween(ware->view, time, {.x = x});
        }
        x += WARE_STEP;
    }
    // The loop leaves x one step past the last ware. With no wares left this gives -18, and the
    // wall keeps a length of 180.
    const float lastX = x - WARE_STEP;
    wall_->changeLength(lastX + WARE.x / 2 + MARGIN);
}

void BuyCardsMenu::buy(const Ref<Ware>& ware) {
    const Price price{
        .gems = ware->item.price, .itemType = DataSender::type_buy_card, .itemId = ware->item.card};
    // The grant captures nothing and gets the shop and the card by name, so it doesn't depend on
    // this room or the ware.
    const auto give = [](Game& game, const std::string& shop, const std::string& card) {
        buyCard(game, game.levels.getLevelDataFile(shop), card);
    };
    // The captured pointer keeps the ware alive after it has been erased from the list.
    const auto show = [this, ware] {
        std::erase(wares_, ware);
        game.sounds.playSound("ui_card_buy");
        ware->button->disable();
        ware->info.cancel();  // no tap may open the card's description while the card flies
        // The card has to leave the ware's view first, because that view fades and is then removed
        // with its children.
        ware->card->moveTo(*overlay_);
        // If the shelf has several equal cards, the last one is the new one.
        const auto newestFirst = cards_->items() | std::views::reverse;
        // This throws for a record that isn't a Card, so gems and similar things can't be sold
        // through this path.
        const Card card = std::get<Card>(game.cardTypes.getCardByName(ware->item.card));
        const auto bought = std::ranges::find(newestFirst, card, &TrayItem::card);
        scope.start(flyToShelf(ware->card, (*bought)->view));
        scope.tween(ware->view, ms(300), {.alpha = 0.1F}).then([view = ware->view] {
            view->removeSelf();
        });
        // The bought ware is no longer in the list, so the others slide together and close the
        // gap.
        layOut(ms(200));
    };
    pay(game, whileOpen, price, {Grant(give, shop_.name, ware->item.card), whileOpen, show});
}

/// The card lies on the shelf already, but stays hidden until its picture has arrived there.
Task BuyCardsMenu::flyToShelf(Ref<Node> picture, Ref<Node> cardOnShelf) {
    cardOnShelf->isVisible = false;
    scope.tween(picture, ms(700), {.rotation = 360});
    co_await scope.tween(picture, ms(1000), {.x = GW / 2, .y = GH / 2, .scale = 2},
                         {.ease = Ease::outBack});
    // A full turn looks the same as none, so the reset is invisible, and the fall can count its
    // turns from zero.
    picture->rotation = 0;
    flight_->flash(picture);
    co_await ms(200);
    // The place is read after the growth and the pause, and converted because the shelf card has a
    // different parent from the picture.
    co_await flight_->fallOntoShelf(picture, cardOnShelf->pointIn(*overlay_));
    picture->removeSelf();
    game.sounds.playSound("ui_card_take");
    cardOnShelf->isVisible = true;
}

void BuyCardsMenu::onClose() { game.analytics.send(DataSender::CARDS_SHOP_CLOSE); }

}  // namespace ravel
