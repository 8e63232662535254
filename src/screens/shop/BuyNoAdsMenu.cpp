/*
 * Offers the removal of ads, with gems as a bonus if the offer has some. The offer is read once
 * into offer_, so the badge, the price and the order agree. offerNoAds decides whether the window
 * appears at all.
 */
#include "screens/shop/BuyNoAdsMenu.h"

#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/outside/Store.h"
#include "services/sound/SoundManager.h"
#include "ui/Attention.h"
#include "ui/Dialogs.h"
#include "ui/Pay.h"

namespace ravel {
namespace {

constexpr Vec2 SIZE{680, 460};
// Puts the centre of the buy button at 230 - 16 = 214, just above the lower edge of the window.
constexpr float FOOT = SIZE.y / 2 - 16;

}  // namespace

BuyNoAdsMenu::BuyNoAdsMenu(Game& game)
    : Window(game, SIZE, game.texts.getText("noads_title"), ASKING), offer_(noAdsOffer(game)) {
    const bool hasBonus = offer_.gems > 0;
    // The picture moves left to make room for the badge at 168; without a bonus it stays in the
    // middle.
    const float x = hasBonus ? -130 : 0;
    body->addAt<Image>({x, -6}, game.pictures.get("mapMenu/buyMenu/CircleBack"), 1.4F);
    body->addAt<Image>({x, -6}, game.pictures.get("mapMenu/buyMenu/NoAds"), 1.25F);
    if (hasBonus) addBonus();

    const std::string price = game.store.priceText(offer_.item);
    const auto button =
        body->addAt<BtnNew>({0, FOOT}, game, moneyPrice(price), [this] { doBuy(); });
    button->name = "buy";
    // The check holds its own copy of the offer and so doesn't depend on this object.
    greyWhileOrdered(game, scope, button, [offer = offer_] { return orderOf(offer); });
    closeOnceBought(*this, offer_.item);
    addCloseButton()->sound.clear();
    closeOnTouchBeside(Beside::Lifted);
    game.analytics.send(DataSender::NO_ADS_POPUP);
}

void BuyNoAdsMenu::addBonus() {
    const auto badge = body->addAt<Group>({168, -6});
    badge->add<Image>(game.pictures.get("mapMenu/buyMenu/bonus"), 2.4F);
    badge->addAt<Text>({0, -30}, game.texts.getText("pass_bonus"),
                       game.texts.light(26, Face::Title).wrapped(136).fitted(136, 60));
    badge->addAt<Text>({-18, 24}, "+ " + std::to_string(offer_.gems), game.texts.light(33));
    badge->addAt<Image>({54, 24}, game.pictures.get("gem"), 0.6F);
}

void BuyNoAdsMenu::doBuy() {
    buyProduct(game, orderOf(offer_), whileOpen, [this](const auto&) {
        if (offer_.gems > 0) game.sounds.playSound("ui_crystals");
        game.analytics.send(DataSender::NO_ADS_BUY_FROM_POPUP);
        close();
    });
}

Task offerNoAds(Game& game) {
    // The offer is drawn after the wait, so the decision fits the moment at which the window can
    // open.
    co_await playerFree(game);
    if (drawNoAdsOffer(game)) game.stage.add<BuyNoAdsMenu>(game);
}

}  // namespace ravel
