#include "battle/heroes/HeroManager.h"

#include "battle/FieldTouches.h"
#include "battle/heroes/ManOrders.h"
#include "battle/towers/Tower.h"
#include "battle/towers/TowerMenu.h"
#include "battle/towers/TowerRally.h"
#include "battle/units/GameUnit.h"
#include "engine/Device.h"
#include "model/levels/BattleSetup.h"
#include "services/sound/SoundManager.h"

namespace ravel {

HeroManager::HeroManager(GameEngine& battle) : battle_(battle), selection_(battle.scope) {
    FieldTouches& touches = battle.touches();
    touches.unselected.connect(battle.scope, [this] { unselect(); });
    touches.unitDragged.connect(
        battle.scope, [this](GameUnit& man, const Touch& touch) { eventUnitDragged(man, touch); });
    touches.unitTapped.connect(battle.scope, [this](const GameUnit& man, const Touch& touch) {
        eventUnitTapped(man, touch);
    });
}

Hero* HeroManager::addHero(std::string_view name, Vec2 place) {
    const HeroSetup* setup = battle_.setup.findHero(name);
    if (!setup) {
        battle_.game.log.error("There is no hero " + std::string(name));
        return nullptr;
    }
    const int num = static_cast<int>(heroes_.size()) + 1;
    Hero& hero = *heroes_.emplace_back(std::make_unique<Hero>(battle_, *setup, num));
    hero.icon.tapped.connect([this, &hero] { selectHero(hero); });
    hero.icon.bought.connect([&hero] { hero.buyRise(); });
    hero.icon.draggedOut.connect([this, &hero](int finger) { dragFromIcon(hero, finger); });
    hero.createHero(place);
    return &hero;
}

Hero* HeroManager::getHeroByName(std::string_view name) const {
    for (const auto& hero : heroes_) {
        if (hero->name() == name) return hero.get();
    }
    return nullptr;
}

Hero* HeroManager::getHeroByMan(const GameUnit& man) const {
    for (const auto& hero : heroes_) {
        if (&hero->man() == &man) return hero.get();
    }
    return nullptr;
}

void HeroManager::doSome() {
    // A listener to his return may add a hero.
    for (std::size_t i = 0; i < heroes_.size(); ++i) heroes_[i]->doSome();
}

void HeroManager::selectHero(Hero& hero) {
    closeTowers();
    const bool wasSelected = selected_ == &hero;
    unselect();
    if (wasSelected || hero.man().isDead) return;

    selected_ = &hero;
    hero.setSelected(true);
    battle_.game.sounds.playVoice(hero.man().data.type);
    selection_.onEnd([this] {
        Hero& deselected = *selected_;
        selected_ = nullptr;
        deselected.setSelected(false);
        battle_.touches().marker.removeEffect();
    });
    hero.fell.connect(selection_, [this] { unselect(); });
    battle_.touches().takeTaps(selection_, [this](const Touch& touch) { eventFieldTouch(touch); });
}

// A tower that waits for its rally point would take the touch that is meant for the hero.
void HeroManager::closeTowers() {
    battle_.touches().pressed.emit();
    for (const auto& tower : battle_.towerArray()) tower->rally().removeBackImage();
}

void HeroManager::eventFieldTouch(const Touch& touch) {
    if (!touch.isEnded()) {
        // On a phone the finger would hide the marker.
        if (battle_.game.device.facts.isTablet) followOrder(selected_->man(), touch);
        return;
    }
    FieldTouches& touches = battle_.touches();
    const GameUnit* ownUnit = touches.ownUnitAt(touch.point);
    Hero* tappedHero = ownUnit ? getHeroByMan(*ownUnit) : nullptr;
    if (tappedHero) return selectHero(*tappedHero);
    Tower* tower = touches.getClickTower(touch.point);
    const bool isEnemyThere = touches.getUnitInCube(touch.point) != nullptr;
    if (tower && !isEnemyThere) {
        // No hero stands there: whoever taps it wants to build.
        unselect();
        return touches.openRing(*tower);
    }
    giveOrder(touch);
}

void HeroManager::eventUnitDragged(GameUnit& man, const Touch& touch) {
    const Hero* hero = getHeroByMan(man);
    // A tap on the selected one, which ends as cancelled here, is still to find him selected.
    const bool mayStillBeTap = hero == selected_ && !touch.isEnded();
    if (hero && !mayStillBeTap) unselect();
    followOrder(man, touch);
}

void HeroManager::eventUnitTapped(const GameUnit& man, const Touch& touch) {
    if (Hero* hero = getHeroByMan(man)) return selectHero(*hero);
    // The others can't be selected, so the place is meant.
    if (selected_) giveOrder(touch);
}

void HeroManager::giveOrder(Touch touch) {
    // A button has gone from under the finger, or a card lets it through while it reloads.
    if (battle_.game.stage.isRepeated()) touch.phase = Touch::Phase::Cancelled;
    followOrder(selected_->man(), touch);
    if (touch.isEnded()) unselect();
}

void HeroManager::dragFromIcon(Hero& hero, int finger) {
    closeTowers();
    unselect();
    battle_.touches().zoom.capture(battle_.scope, finger, [this, &hero](const Touch& touch) {
        followOrder(hero.man(), battle_.touches().onField(touch));
    });
}

}  // namespace ravel
