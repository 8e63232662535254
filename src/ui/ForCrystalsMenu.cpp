#include "ui/ForCrystalsMenu.h"

#include "model/shop/Costs.h"
#include "services/Localization.h"
#include "services/outside/AdNetwork.h"
#include "services/saves/LoadSave.h"
#include "ui/Ads.h"
#include "ui/Edges.h"
#include "ui/GemCounter.h"

namespace ravel {
namespace {

constexpr Vec2 SIZE{620, 400};
constexpr float TEXT_WIDTH = SIZE.x - 140;
constexpr float BUTTONS_Y = 96;

std::string textOf(Game& game, const std::string& key) {
    return key.empty() ? key : game.texts.getText(key);
}

}  // namespace

ForCrystalsMenu::ForCrystalsMenu(Game& game, Toll toll, const Deed& forGems, const Deed& forFilm)
    : Window(game, SIZE, textOf(game, toll.titleKey)),
      counters(addAt<Group>({game.screen.right() - game.screen.SAFE_X, game.screen.SAFE_Y})),
      toll_(std::move(toll)),
      forGems_(forGems, whileOpen, [this] { close(); }),
      forFilm_(forFilm, whileOpen, [this] { close(); }) {
    const float height = 150 - toll_.goodsHeight;
    body->addAt<Text>({0, -50 - toll_.goodsHeight / 2}, textOf(game, toll_.textKey),
                      game.texts.brown(toll_.goodsHeight > 0 ? 25 : 30)
                          .wrapped(TEXT_WIDTH)
                          .evened()
                          .fitted(TEXT_WIDTH, height));
    const int gems = toll_.price().value_or(Price{}).gems;
    const bool hasAd = !toll_.isGemsOnly && gems <= game.costs.MAX_ADS_BONUS && game.ads.isReady();
    addGemButton(hasAd ? -124 : 0);
    if (hasAd) addAdButton(124);
    addCloseButton();
    closeOnBackdropTap();

    keepAtEdge(game, *counters, Edge::Right);
    Callback openShop;
    if (toll_.isShopAllowed) openShop = [&game] { openGemShop(game); };
    counters->addAt<GemCounter>(Counter::GEMS_PLACE, game, std::move(openShop));
    scope.tweenFrom(counters, ms(500), {.y = -80}, {.ease = Ease::outBack, .delay = 200});
}

void ForCrystalsMenu::addGemButton(float x) {
    gems_ =
        body->addAt<BtnNew>({x, BUTTONS_Y}, game, Caption{.icon = "gem"}, [this] { payGems(); });
    gems_->name = "pay";
    gems_->guardPrice();
    update();
    whileOpen.every(frames(1), [this] { update(); });
}

void ForCrystalsMenu::update() {
    const std::optional<Price> price = toll_.price();
    if (!price) return close();
    gems_->setText(std::to_string(price->gems));
    gems_->lock(!toll_.isShopAllowed && !canPay(game, *price));
}

void ForCrystalsMenu::addAdButton(float x) {
    const Caption caption{
        .back = "btn-blue", .icon = "watch-film", .text = game.texts.getText("free")};
    const std::string placement =
        toll_.placement.empty() ? "Rew_" + toll_.titleKey + toll_.textKey : toll_.placement;
    body->addAt<AdButton>({x, BUTTONS_Y}, game, caption, placement, forFilm_)->name = "ad";
}

void ForCrystalsMenu::payGems() { pay(game, whileOpen, toll_.price, forGems_); }

void ForCrystalsMenu::onClose() {
    counters->stopTweens();
    scope.tween(counters, ms(300), {.y = -80}, {.ease = Ease::inBack});
}

}  // namespace ravel
