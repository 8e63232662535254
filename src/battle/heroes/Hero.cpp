/*
 * Leads a hero through death and return. `createHero` connects the new unit to `eventHeroDie`,
 * which starts `countdown_`; `doSome` counts it down, and `buyRise` can cut it short. Both ways
 * end in `riseHero`, which calls `createHero` again. A `countdown_` above 0 is what makes the hero
 * dead, and `life_` holds all that belongs to one unit, so clearing it separates one life from the
 * next.
 */
#include "battle/heroes/Hero.h"

#include "battle/commands/Impacts.h"
#include "battle/units/GameUnit.h"
#include "services/analytics/DataSender.h"
#include "services/constants/BattleRules.h"
#include "services/events/BattleEvents.h"
#include "services/state/GameData.h"
#include "ui/Pay.h"

namespace ravel {
namespace {

constexpr int MAX_PRICE = 99;
constexpr int GRAVE_DELAY = 90;  // ticks; the corpse is sinking by then

}  // namespace

void showArrival(GameEngine& battle, Vec2 place, const Arrival& arrival) {
    battle.effects.createEffect(*battle.mcUnitsContainer, "eff/21YLuch", place)->yScale *= 2;
    battle.effects.createEffect(*battle.mcUnitsContainer, "effGLightUp", place, {.scale = 2});
    battle.playSound("sndPortal");
    createFlash(battle, place, {.scale = arrival.flash});
    flashScreen(battle, {.alpha = 0.5F, .hold = arrival.whiteTime, .fadeOut = 300});
}

// Keeps only a reference to `setup`, which must therefore outlive the hero.
Hero::Hero(GameEngine& battle, const HeroSetup& setup, int num)
    : icon(battle, setup.name, num),
      battle_(battle),
      setup_(setup),
      life_(battle.scope),
      shopping_(battle.scope) {}

int Hero::price() const {
    // The price doubles with each paid return: 2, 4, 8, 16, 32, 64, and then 99 instead of 128.
    // The limit of 6 also keeps the shift from overflowing after many returns.
    const int doublings = std::min(riceCount_, 6);
    return std::min(MAX_PRICE, 2 << doublings);
}

int Hero::restoreTime() const {
    // For example, a hero of level 3 waits 15 + 3 + 2 = 20 seconds after his first death and 22
    // after his second.
    const int seconds = 15 + setup_.level + 2 * dieCount_;
    return seconds * FRAMES_PER_SECOND;
}

bool Hero::canPay() const { return battle_.game.data.gems() >= price(); }

void Hero::createHero(Vec2 place) {
    // Drops the listeners to the previous unit, its grave, and a grave that is still to come after
    // a quick paid return.
    life_.clear();
    countdown_ = 0;
    man_ = battle_.createMan({.type = setup_.type, .team = TEAM_PLAYER, .position = place});
    man_->isHero = true;
    // `createMan` has already added the values of his equipment.
    man_->addStats(setup_.levelStats);
    // Only now, because the level's values may have raised `maxHp`.
    man_->hp = man_->maxHp;
    icon.setHp(man_->hp, man_->maxHp);
    man_->hpChanged.connect(life_, [this] { icon.setHp(man_->hp, man_->maxHp); });
    man_->heroFell.connect(life_, [this] { eventHeroDie(); });
    battle_.game.observer.dispatchEvent(HERO_RISE, {*man_, name()});
}

void Hero::setSelected(bool isSelected) {
    man_->setSelected(isSelected);
    icon.select(isSelected);
}

void Hero::eventHeroDie() {
    // Comes first, while `isDead()` is still false. The `HeroManager` deselects the hero on this
    // signal.
    fell.emit();
    fellAt_ = man_->position();
    // Must precede `restoreTime()`, which counts this death too.
    ++dieCount_;
    countdown_ = restoreTime();
    icon.lockIcon(price());
    addGrave();
}

void Hero::addGrave() {
    life_.after(ticks(GRAVE_DELAY), [this] {
        const Ref<Sprite> grave = life_.own(battle_.effects.createAnimation(
            *battle_.mcUnitsContainer, "hero/HeroGrave", fellAt_ - Vec2{0, 2}));
        grave->name = "grave";
        grave->isLooping = false;
    });
}

void Hero::doSome() {
    if (!isDead()) return;
    --countdown_;
    icon.setRestoreProgress(countdown_, restoreTime());
    // The hero must have his new unit before the countdown is 0, because he counts as alive from
    // then on.
    if (countdown_ == 1) riseHero();
}

void Hero::buyRise() {
    if (!isDead() || battle_.isEnding()) return;
    if (canPay()) return riseForGems();
    shopping_.keep(battle_.pauseGame());
    battle_.host.showGemShop(shopping_.whileActive([this] {
        // Checked again, because things may have changed while the shop was open, and the player
        // may have left it without enough gems.
        const bool isStillWanted = isDead() && !battle_.isEnding();
        if (isStillWanted && canPay()) riseForGems();
        // Ends the pause, whether or not the hero was revived.
        shopping_.clear();
    }));
}

void Hero::riseForGems() {
    // Takes the price before `riceCount_` grows, so the player pays what the portrait shows.
    const Price toll{.gems = price(), .itemType = DataSender::type_hero, .itemId = "hero_rise"};
    payNow(battle_.game, toll, [this] {
        ++riceCount_;
        riseHero();
    });
    battle_.report(DataSender::HERO_RICE, {{"hero", name()}, {"count", riceCount_}});
}

void Hero::riseHero() {
    showArrival(battle_, fellAt_ + Vec2{0, 2});
    // Leaves the bar as it is; `createHero` then fills it through `setHp`.
    icon.unlockIcon();
    createHero(fellAt_);
}

}  // namespace ravel
