#include "battle/FieldTouches.h"

#include "battle/GameEngine.h"
#include "battle/towers/Tower.h"
#include "battle/towers/TowerMenu.h"
#include "battle/towers/TowerRally.h"
#include "battle/units/GameUnit.h"
#include "services/Utils.h"
#include "services/constants/BattleRules.h"

namespace ravel {
namespace {

/// If a companion and its owner are closer together, a finger can't distinguish them.
constexpr float CLOSE_TOGETHER = THUMB;

/// Returns the unit itself if it isn't a companion.
GameUnit* ownerOf(GameUnit& unit) { return unit.friendParent ? unit.friendParent : &unit; }

/// The area from the feet to the top of the head, without a weapon that sticks out at the side.
Rect bodyOf(const GameUnit& unit) {
    const Vec2 feet = unit.position();
    const float halfWidth = unit.data.unitWidth * 0.75F;
    return {feet.x - halfWidth, unit.overHead().y, feet.x + halfWidth, feet.y};
}

}  // namespace

FieldTouches::FieldTouches(GameEngine& battle)
    : zoom(battle.game, battle.scope, battle.subBackModel,
           {.content = battle.game.screen.visible(), .maxScale = MAX_SCALE}),
      marker(battle),
      battle_(battle) {
    zoom.lookAt(SCREEN_CENTRE, 0);
    zoom.relay.connect([this](const Touch& touch) { eventUnitClick(onField(touch)); });
}

Vec2 FieldTouches::getScalePoint(Vec2 onScreen) const {
    return battle_.subBackModel->contentToLocal(onScreen);
}

Touch FieldTouches::onField(Touch touch) const {
    touch.point = getScalePoint(touch.point);
    touch.start = getScalePoint(touch.start);
    return touch;
}

Tower* FieldTouches::getClickTower(Vec2 onField) const {
    const auto find = [&](const auto& boxOf) -> Tower* {
        for (const auto& tower : battle_.towerArray()) {
            if (boxOf(*tower).contains(onField)) return tower.get();
        }
        return nullptr;
    };
    // Checks the upgrade markers before the towers, because a marker looks like a button and may
    // cover a neighbouring tower.
    Tower* marked = find([](const Tower& tower) { return tower.menu().markerBox(); });
    return marked ? marked : find([](const Tower& tower) { return tower.tapBox(); });
}

GameUnit* FieldTouches::getUnitInCube(Vec2 onField, bool isFriend) const {
    GameUnit* nearest = nullptr;
    const auto distance = [onField](const GameUnit* unit) {
        return dist2(onField, unit->hartPoint());
    };
    for (GameUnit* unit : battle_.manArray()) {
        const bool isOnThatSide = (unit->team == TEAM_PLAYER) == isFriend;
        if (unit->isDead || !isOnThatSide) continue;
        const Vec2 size = Vec2{unit->data.unitWidth, unit->data.unitHeight} * 2.4F;
        if (!isInCube(onField, unit->hartPoint(), size)) continue;
        if (!nearest || distance(unit) < distance(nearest)) nearest = unit;
    }
    return nearest;
}

GameUnit* FieldTouches::ownUnitNear(Vec2 onField) const {
    GameUnit* unit = getUnitInCube(onField, true);
    if (!unit) return nullptr;
    const bool isHeroSelected = !tapTakers_.isEmpty();
    const GameUnit* enemy = isHeroSelected ? getUnitInCube(onField) : nullptr;
    const bool isEnemyNearer =
        enemy && dist2(onField, enemy->hartPoint()) < dist2(onField, unit->hartPoint());
    return isEnemyNearer ? nullptr : unit;
}

GameUnit* FieldTouches::ownUnitAt(Vec2 onField) const {
    GameUnit* unit = ownUnitNear(onField);
    if (!unit) return nullptr;
    GameUnit* owner = ownerOf(*unit);
    const bool isHeroSelected = !tapTakers_.isEmpty();
    if (!isHeroSelected) return owner;
    if (unit->isHero) return unit;
    // While a hero is selected, a touch on another unit only counts if it hits the unit's body.
    // Otherwise the player couldn't send the hero to a place near his soldiers or summoned units.
    const bool isWithOwner =
        dist2(unit->position(), owner->position()) < CLOSE_TOGETHER * CLOSE_TOGETHER;
    return isWithOwner && bodyOf(*unit).contains(onField) ? owner : nullptr;
}

void FieldTouches::takeOrders(Scope& scope, Listener listener) {
    const auto follow = [this, listener = std::move(listener)](const Touch& touch) {
        listener(onField(touch));
    };
    const auto layer = scope.own(battle_.mcEffectsContainer->add<TouchArea>());
    layer->onTouch([this, &scope, follow](const Touch& touch) {
        if (touch.isBegan() && zoom.capture(scope, touch.id, follow)) {
            pressed.emit();
            follow(touch);
        }
        return true;
    });
}

void FieldTouches::eventUnitClick(const Touch& touch) {
    Tower* tower = getClickTower(touch.point);
    if (touch.isBegan()) {
        pressedTower_ = tower;
        wasRingOpen_ = tower && tower->menu().isOpen();
        pressed.emit();
        GameUnit* unit = ownUnitAt(touch.point);
        const bool isOnBuiltTower = tower && !tower->isStartTower();
        if (unit || isOnBuiltTower) return startOrder(touch, unit);
    }
    if (!tapTakers_.isEmpty()) return tapTakers_.emit(touch);
    const bool isTowerTapped = touch.isEnded() && tower && tower == pressedTower_;
    if (isTowerTapped) openRing(*tower);
}

void FieldTouches::openRing(Tower& tower) {
    if (!wasRingOpen_) tower.menu().showMenu();
}

void FieldTouches::clearField() {
    battle_.game.stage.cancelTouches();
    pressed.emit();
    unselected.emit();
    for (const auto& tower : battle_.towerArray()) {
        tower->rally().removeBackImage();
        // A menu that is still opening doesn't listen to `pressed` yet.
        tower->menu().hideTweenMenu();
    }
}

void FieldTouches::startOrder(const Touch& press, GameUnit* unit) {
    Tower* commanded = unit ? unit->parentTower : pressedTower_;
    const auto follow = [this, commanded, unit](const Touch& touch) {
        eventStageClickMoveTo(onField(touch), commanded, unit);
    };
    if (!zoom.capture(battle_.scope, press.id, follow)) return;
    if (commanded) {
        unselected.emit();
        commanded->rally().addListenerToStage();
    } else if (!unit->isBot) {
        unitDragged.emit(*unit, press);
    }
}

void FieldTouches::eventStageClickMoveTo(const Touch& touch, Tower* commanded, GameUnit* unit) {
    const bool isOnTower =
        touch.isEnded() && pressedTower_ && getClickTower(touch.point) == pressedTower_;
    // If a unit stands in front of a tower, a tap is always meant for the tower.
    GameUnit* touchedUnit = touch.isEnded() && !pressedTower_ ? ownUnitNear(touch.point) : nullptr;
    const bool isOnUnit = touchedUnit && ownerOf(*touchedUnit) == unit;
    const bool hasNoTowerOrRoad = !commanded && !unit->isBot;

    Touch order = touch;
    if (isOnTower || isOnUnit) order.phase = Touch::Phase::Cancelled;
    if (commanded) commanded->rally().follow(order);
    if (hasNoTowerOrRoad) unitDragged.emit(*unit, order);

    if (isOnTower) {
        unselected.emit();
        openRing(*pressedTower_);
    } else if (isOnUnit && commanded) {
        unit->showHp(true);
        commanded->rally().setUnitsToMove();
    } else if (isOnUnit) {
        unitTapped.emit(*unit, touch);
    }
}

}  // namespace ravel
