#include "screens/map/BridgeMenu.h"

#include "model/map/NodeData.h"
#include "model/map/PortalWaits.h"
#include "model/shop/Costs.h"
#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/outside/AdNetwork.h"
#include "services/state/GameData.h"
#include "ui/Ads.h"
#include "ui/Pay.h"

namespace ravel {
namespace {

constexpr Vec2 SIZE{620, 480};
constexpr float FOOT = SIZE.y / 2 - 16;
constexpr Vec2 PORTAL{-152, 76};
constexpr Vec2 COUNTDOWN{-152, 132};
constexpr float BUTTON_X = 140;
/// Then there is a pause.
constexpr int FILMS_IN_A_ROW = 3;

}  // namespace

BridgeMenu::BridgeMenu(Game& game, const NodeData& portal, std::function<void(bool)> answer)
    : Window(game, SIZE, game.texts.getText("bridge_boost_name")),
      portal_(portal),
      answer_(std::move(answer)) {
    game.effects.createAnim(*body, "MapPortal", PORTAL, "run")->setScale(1.45F);
    body->addAt<Text>({112, -6}, game.texts.getText("bridge_boost_description"),
                      game.texts.brown(27).wrapped(270).evened().fitted(270, 260));
    addCloseButton();
    closeOnBackdropTap();
    showWay();
    game.analytics.send(DataSender::BRIDGE_OPEN);
}

void BridgeMenu::showWay() {
    if (way_) way_->removeSelf();
    const Seconds wait = portalWait(game, portal_);
    if (wait == 0) return finish();
    way_ = body->add<Group>();
    way_->addAt<Countdown>(COUNTDOWN, game, game.data.getTime() + wait,
                           whileOpen.guard([this] { finish(); }));
    const bool hasFilm = game.ads.isReady() && portalFilmPause(game, portal_) == 0;
    const int gems = portalSkipPrice(game, portal_);
    const Caption caption{.icon = "gem", .text = std::to_string(gems), .width = 250};
    way_->addAt<BtnNew>({hasFilm ? -BUTTON_X : 0, FOOT}, game, caption,
                        [this, gems] { payGems(gems); })
        ->name = "pay";
    if (hasFilm) addFilm(BUTTON_X);
}

void BridgeMenu::addFilm(float x) {
    const std::string minutes = game.texts.getText("time_minus_min", {game.costs.ADS_SKIP_TIME});
    const Caption caption{.back = "btn-blue", .icon = "watch-film", .text = minutes, .width = 250};
    way_->addAt<AdButton>({x, FOOT}, game, caption, "Rew_PortalTime",
                          whileOpen.guard([this] { eventAdsTaped(); }))
        ->name = "film";
}

void BridgeMenu::eventAdsTaped() {
    adsCount_ = (adsCount_ + 1) % FILMS_IN_A_ROW;
    shortenPortalWait(game, portal_, adsCount_ == 0);
    game.analytics.send(DataSender::BRIDGE_ADS);
    game.effects.createEffect(*body, "effGoldStars", COUNTDOWN);
    showWay();
}

void BridgeMenu::payGems(int gems) {
    const Price price{
        .gems = gems, .itemType = std::string(DataSender::type_wait), .itemId = portal_.name};
    pay(game, whileOpen, price, [this] {
        endPortalWait(game, portal_);
        game.analytics.send(DataSender::BRIDGE_SKIP);
        finish();
    });
}

void BridgeMenu::finish() {
    tell(true);
    close();
}

void BridgeMenu::tell(bool isReady) {
    if (const auto answer = std::exchange(answer_, nullptr)) answer(isReady);
}

void BridgeMenu::onClose() {
    tell(false);
    game.analytics.send(DataSender::BRIDGE_CLOSE);
}

}  // namespace ravel
