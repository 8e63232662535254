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
    // Uses an index, because a listener to a hero's return may add another hero.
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

// Otherwise a tower in rally mode would take the touch that is meant for the hero.
void HeroManager::closeTowers() {
    battle_.touches().pressed.emit();
    for (const auto& tower : battle_.towerArray()) tower->rally().removeBackImage();
}

void HeroManager::eventFieldTouch(const Touch& touch) {
    if (!touch.isEnded()) {
        // On a phone, the finger would hide the marker.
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
        // No enemy stands in front of the tower, so the player means the tower.
        unselect();
        return touches.openRing(*tower);
    }
    giveOrder(touch);
}

void HeroManager::eventUnitDragged(GameUnit& man, const Touch& touch) {
    const Hero* hero = getHeroByMan(man);
    // `eventUnitTapped` deselects a tapped hero, and needs him still selected for this.
    const bool mayStillBeTap = hero == selected_ && !touch.isEnded();
    if (hero && !mayStillBeTap) unselect();
    followOrder(man, touch);
}

void HeroManager::eventUnitTapped(const GameUnit& man, const Touch& touch) {
    if (Hero* hero = getHeroByMan(man)) return selectHero(*hero);
    // Other units can't be selected, so this is an order to go there.
    if (selected_) giveOrder(touch);
}

void HeroManager::giveOrder(Touch touch) {
    // Ignores quick taps that still belong to a button or card that was here a moment ago.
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
