/*
 * Keeps the counters of stars, energy and gems up to date and offers ads for energy and gems.
 * Events make the counters sparkle at once, while a timer calls `update` every second to compare
 * the offers with the current state. `update` first refreshes the energy countdown through
 * `checkEnergy`, then shows or removes the badges, and last moves the countdown beside them. A tap
 * on the energy counter follows the badge: it leads to an ad if one is offered, otherwise to the
 * refill for gems.
 */
#include "screens/map/TopPanel.h"

#include "model/Costs.h"
#include "model/map/EnergySupply.h"
#include "model/map/LevelsManager.h"
#include "screens/shop/BuyMenu.h"
#include "screens/shop/EnergyRefill.h"
#include "services/analytics/DataSender.h"
#include "services/events/CardEvents.h"
#include "services/events/MapEvents.h"
#include "services/outside/AdNetwork.h"
#include "services/state/GameData.h"
#include "ui/AdBadge.h"
#include "ui/Ads.h"
#include "ui/Countdown.h"
#include "ui/Edges.h"
#include "ui/EnergyCounter.h"
#include "ui/GemCounter.h"
#include "ui/Pay.h"

namespace ravel {
namespace {

constexpr Vec2 STARS_PLACE{-440, 36};
constexpr Vec2 BELOW_COUNTER{0, 40};
/// Positions of the two ad badges. The countdown beside the badge for energy moves aside for it.
constexpr Vec2 ENERGY_BADGE = Counter::ENERGY_PLACE + Vec2{-58, 26};
constexpr Vec2 GEMS_BADGE = Counter::GEMS_PLACE + Vec2{50, 30};
constexpr float ASIDE = 20;
constexpr Color COUNTDOWN_COLOR = Color::hex(0xffff66);

void giveFreeEnergy(Game& game) {
    const int battlePrice = game.costs.START_LEVEL_ENERGY;
    // At a price of 10, a player with 4 energy gets 6. One who has 12 by now would lack -2, and
    // gets 10.
    const int lacking = battlePrice - game.data.energy();
    // If enough energy for a battle has come back during the ad, the player still gets the price of
    // one battle.
    game.observer.dispatchEvent(ADD_ENERGY, lacking > 0 ? lacking : battlePrice);
    game.analytics.send(DataSender::BUY_ENERGY_ADS_MAP);
}

}  // namespace

TopPanel::TopPanel(Game& game, int stars)
    : Scoped(game.scope),
      game_(game),
      starCount_(stars),
      hasShop_(game.levels.isConditionMet("gemShop")),
      hadAd_(game.ads.isReady()) {
    const ScreenGeometry& screen = game.screen;
    setPosition({screen.right() - screen.SAFE_X, screen.SAFE_Y});
    keepAtEdge(game, *this, Edge::Right);
    stars_ = addAt<Counter>(STARS_PLACE, game, "star");
    energy_ = addAt<EnergyCounter>(Counter::ENERGY_PLACE, game);
    gems_ = addAt<GemCounter>(Counter::GEMS_PLACE, game,
                              hasShop_ ? Callback([this] { openShop(); }) : nullptr);
    stars_->setText(std::to_string(stars));

    game.observer.addEventListener(scope, ADD_STAR, [this] {
        ++starCount_;
        stars_->setText(std::to_string(starCount_));
        celebrate(*stars_);
    });
    game.observer.addEventListener(scope, ADD_ENERGY, [this](int) { celebrate(*energy_); });
    game.observer.addEventListener(scope, ADD_GEM, [this](int) { celebrate(*gems_); });
    // A newly loaded ad makes the gem badge possible again after a visit to the shop.
    game.ads.listen(scope, [this](AdNews news) {
        if (news == AdNews::Loaded) hasSeenFreeGems_ = false;
    });
    energy_->setTapGuard(TapGuard::HastyPayment);
    energy_->onTap([this] { buyEnergy(); });
    // The first update runs at once, so that badges and countdown don't appear a second late.
    update();
    scope.every(ms(1000), [this] { update(); });
}

void TopPanel::celebrate(const Counter& counter) {
    game_.effects.createEffect(*this, "manEffects/HellEffect", counter.position() + Vec2{17, 0},
                               {.scale = 0.5F});
}

void TopPanel::update() {
    // Must come first, because it creates or drops `countdown_`, which is moved further down.
    checkEnergy();
    const bool isShort = game_.data.energy() < game_.costs.START_LEVEL_ENERGY;
    // Read before `showBadge`, which clears the reference when the offer ends. Otherwise the
    // change from shown to hidden would go unnoticed below.
    const bool hadBadge = freeEnergyBadge_ != nullptr;
    const bool isEnergyDue = hadAd_ && isShort && game_.ads.isReady();
    showBadge(freeEnergyBadge_, isEnergyDue, ENERGY_BADGE);
    const bool areGemsDue =
        hadAd_ && hasShop_ && !hasSeenFreeGems_ && BuyMenu::isFreeGemsDue(game_);
    showBadge(freeGemsBadge_, areGemsDue, GEMS_BADGE);
    if (!countdown_) return;
    if (freeEnergyBadge_) {
        countdown_->x = Counter::ENERGY_PLACE.x + ASIDE;
    } else if (hadBadge) {
        // Slides back in the one update in which the badge goes. Later updates find no badge
        // before or after, and leave the countdown alone.
        scope.tween(countdown_, ms(1000), {.x = Counter::ENERGY_PLACE.x});
    }
}

void TopPanel::openShop() {
    hasSeenFreeGems_ = true;
    // Takes the gem badge away now instead of at the next tick of the timer.
    update();
    openGemShop(game_);
}

void TopPanel::showBadge(Ref<AdBadge>& badge, bool isDue, Vec2 position) {
    const bool isShown = badge != nullptr;
    // Makes the call harmless when nothing has changed, so `update` can repeat it every second
    // without adding a second badge or restarting the animation.
    if (isDue == isShown) return;
    if (isDue) {
        badge = addAt<AdBadge>(position, game_);
        return;
    }
    // The member is cleared at once, so the offer counts as ended while the old badge still
    // shrinks for half a second. The copy in the lambda keeps that badge for its removal.
    const Ref<AdBadge> old = badge;
    badge = nullptr;
    scope.tween(old, ms(500), {.scale = 0.1F}, {.ease = Ease::inBack}).then([old] {
        old->removeSelf();
    });
}

void TopPanel::checkEnergy() {
    // Once the energy is full, this flag stays set, and the later updates skip the check.
    if (isFull_) return;
    const Seconds next = game_.energy.checkEnergy();
    isFull_ = next == 0;
    if (isFull_) {
        if (countdown_) countdown_->removeSelf();
        countdown_ = nullptr;
        return;
    }
    // The reference may still point to a countdown that has already been removed from the screen,
    // so a test for null isn't enough.
    const bool hasCountdown = countdown_ && !countdown_->isRemoved();
    if (!hasCountdown) {
        countdown_ =
            addAt<Countdown>(Counter::ENERGY_PLACE + BELOW_COUNTER, game_, next, TimeForm::Clock);
        countdown_->setColor(COUNTDOWN_COLOR);
        countdown_->setScale(0.9F);
    }
    countdown_->setEnd(next);
}

/// Gives the energy for one battle for an ad, if the badge offers that. Otherwise offers all
/// missing energy for gems.
void TopPanel::buyEnergy() {
    // The badge is up to a second old, so the ad is checked again. If it is gone, the tap leads on
    // to the refill.
    if (freeEnergyBadge_ && game_.ads.isReady()) return watchForEnergy();
    // Called for its effect, before the missing energy is computed and offered for sale.
    if (game_.data.energy() < GameData::MAX_ENERGY) game_.energy.checkEnergy();
    const int lacking = GameData::MAX_ENERGY - game_.data.energy();
    if (lacking > 0) openEnergyRefill(game_, lacking, [] {});
}

void TopPanel::watchForEnergy() {
    // The update after the ad removes the badge at once if the player now has enough for a battle.
    watchAd(game_, "Rew_BuyEnergyMap", {Grant(giveFreeEnergy), scope, [this] { update(); }});
}

}  // namespace ravel
