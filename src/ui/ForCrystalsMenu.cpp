/*
 * Wraps both deeds so that a purchase also sends its report and closes the window, then hands them
 * to `pay` and to the ad button. The price is never stored: it is asked for again in each frame
 * and on each tap on the gem button, and `update` closes the window once there is none.
 */
#include "ui/ForCrystalsMenu.h"

#include "model/Costs.h"
#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/outside/AdNetwork.h"
#include "ui/Ads.h"
#include "ui/Edges.h"
#include "ui/GemCounter.h"
#include "ui/Message.h"

namespace ravel {
namespace {

constexpr float WIDTH = 620;
constexpr float TEXT_HEIGHT = 110;
/// Distance from the window's edges to the text and to the buttons.
constexpr float HEAD = 54;
constexpr float BUTTONS = 100;

std::string textOf(Game& game, const std::string& key) {
    return key.empty() ? key : game.texts.getText(key);
}

/// Distance from the window's centre to its lower edge.
float footOf(const Toll& toll) { return 160 + toll.goodsHeight / 2; }

}  // namespace

// The base class is built first and still reads the parameter `toll`, which is moved from only
// afterwards. `closing` needs `toll_`, so that field must stay declared before the two deeds. A
// `goodsHeight` of 100 gives a foot of 210 and a window height of 420.
ForCrystalsMenu::ForCrystalsMenu(Game& game, Toll toll, const Deed& forGems, const Deed& forAd)
    : Window(game, {WIDTH, 2 * footOf(toll)}, textOf(game, toll.titleKey),
             {.isBackdropFirst = true, .backdrop = toll.backdrop}),
      counters(addCorner(game, *this)),
      toll_(std::move(toll)),
      forGems_(closing(forGems, toll_.gemsReport)),
      forAd_(closing(forAd, toll_.adReport).onlyIf(toll_.price)) {
    body->addAt<Message>({0, HEAD + TEXT_HEIGHT / 2 - footOf(toll_)}, game,
                         textOf(game, toll_.textKey), toll_.picture, TEXT_HEIGHT);
    const int gems = toll_.price(game).value_or(Price{}).gems;
    // With an ad, the two buttons stand at -124 and 124; without one, the gem button is centred.
    const bool hasAd = !toll_.isGemsOnly && gems <= game.costs.MAX_ADS_BONUS && game.ads.isReady();
    addGemButton(hasAd ? -124 : 0);
    if (hasAd) addAdButton(124);
    const Ref<BtnNew> exit = addCloseButton();
    if (toll_.isExitSilent) exit->sound.clear();
    closeOnTouchBeside(Beside::Tapped);

    Callback openShop;
    if (toll_.isShopAllowed) openShop = [&game] { openGemShop(game); };
    counters->addAt<GemCounter>(Counter::GEMS_PLACE, game, std::move(openShop));
    scope.tweenFrom(counters, ms(500), {.y = -80}, {.ease = Ease::outBack, .delay = 200});
}

/// The event is sent even if the window was closed before the ad ended.
Deed ForCrystalsMenu::closing(const Deed& deed, std::string_view report) {
    // Captures the game instead of `this`, because it may run after the window is gone. `report`
    // is only a view, so its characters must outlive the window.
    const auto tell = [&game = game, report] {
        if (!report.empty()) game.analytics.send(report);
    };
    return deed.showing(game.scope, tell).showing(whileOpen, [this] { close(); });
}

void ForCrystalsMenu::addGemButton(float x) {
    gems_ =
        body->addAt<BtnNew>({x, footOf(toll_) - BUTTONS}, game, gemPrice(0), [this] { payGems(); });
    gems_->name = "pay";
    gems_->lock();
    update();
    whileOpen.every(frames(1), [this] { update(); });
}

void ForCrystalsMenu::update() {
    const std::optional<Price> price = toll_.price(game);
    if (!price) return close();
    gems_->setText(std::to_string(price->gems));
    // The button starts locked and is unlocked here, but never locked again if the gems become
    // fewer. `payGems` therefore checks the amount once more.
    if (toll_.isShopAllowed || canPay(game, *price)) gems_->lock(false);
}

void ForCrystalsMenu::addAdButton(float x) {
    const Caption caption{.back = "btn-blue", .icon = "watch-film"};
    // Without a name of its own, a toll with the keys "a" and "b" gets the placement "Rew_ab".
    const std::string placement =
        toll_.placement.empty() ? "Rew_" + toll_.titleKey + toll_.textKey : toll_.placement;
    body->addAt<AdButton>({x, footOf(toll_) - BUTTONS}, game, caption, placement, forAd_)->name =
        "ad";
}

void ForCrystalsMenu::payGems() {
    const std::optional<Price> price = toll_.price(game);
    // The player has spent the gems since the window was opened, and can't open the shop from it.
    if (!toll_.isShopAllowed && price && !canPay(game, *price)) return close();
    pay(game, whileOpen, Quote([this] { return toll_.price(game); }), forGems_);
}

void ForCrystalsMenu::onClose() {
    counters->stopTweens();
    scope.tween(counters, ms(300), {.y = -80}, {.ease = Ease::inBack});
}

}  // namespace ravel
