/*
 * Lets the player send a tower's warriors to a place or against an enemy. `setUnitsToMove`
 * replaces the ring with an order mode, in which touches arrive at `eventTouch`. While the finger
 * is down, `aimAt` works out the target and `showMarker` displays it; lifting the finger ends the
 * mode and passes the same aim to `giveOrder`. Everything that belongs to the mode hangs on
 * `modeScope_`, so clearing that scope is the way to end it.
 */
#include "battle/towers/TowerRally.h"

#include "battle/FieldTouches.h"
#include "battle/ai/Conditions.h"
#include "battle/ai/UnitOrders.h"
#include "battle/towers/TowerMenu.h"
#include "battle/units/GameUnit.h"
#include "services/sound/SoundManager.h"

namespace ravel {
namespace {

constexpr float RANGE = Tower::attackDistance;
/// Squared distance up to which the player can point. The warriors then go as far as RANGE.
constexpr float POINTING_RANGE2 = RANGE * RANGE * 2.6F;
constexpr float NO_MARKER_WITHIN = 45;
constexpr Props GONE{.scale = 0.05F, .alpha = 0};

bool isShooter(const GameUnit& man) { return man.data.isHaveSecondAttack; }
/// Shooters can't attack invisible enemies on order.
bool mayAttack(const GameUnit& man, const GameUnit& enemy) {
    return canHit(man, enemy) && !(isShooter(man) && enemy.isInvisible);
}

}  // namespace

TowerRally::TowerRally(Tower& tower)
    : tower_(tower),
      battle_(tower.battle),
      circleHold_([this](bool isShown) { setCircle(isShown); }),
      modeScope_(battle_.scope) {}

void TowerRally::addListenerToStage() {
    if (isOn_) return;
    isOn_ = true;
    // Resetting the flag here rather than in `removeBackImage` keeps it right when the scope ends
    // in another way, for example with the battle.
    modeScope_.onEnd([this] {
        isOn_ = false;
        battle_.touches().marker.removeEffect();
    });
    modeScope_.keep(showCircle());
    battle_.touches().takeOrders(modeScope_, [this](const Touch& touch) { eventTouch(touch); });
}

// Ends the whole order mode, not just the circle: the touches are released and the marker is
// removed, too.
void TowerRally::removeBackImage() { modeScope_.clear(); }

void TowerRally::setUnitsToMove() {
    tower_.menu().hideMenu();
    addListenerToStage();
}

void TowerRally::setCircle(bool isShown) {
    // The hold on the circle may be released while the battle shuts down, when no new animation
    // should start.
    if (battle_.scope.isEnded()) return;
    for (GameUnit* man : tower_.warriors()) man->setSelected(isShown);
    if (isShown) {
        radiusImage_ = battle_.scope.own(battle_.mcBackContainer->addAt<Image>(
            tower_.spot, battle_.game.pictures.get("towers/TowerRadius"), RANGE / 200));
        battle_.scope.tweenFrom(radiusImage_, ms(500), GONE, {.ease = Ease::outBack});
    } else {
        radiusImage_->stopTweens();
        // The callback keeps this circle itself, because `radiusImage_` may already point to a new
        // one when the animation ends.
        battle_.scope.tween(radiusImage_, ms(500), GONE, {.ease = Ease::inBack})
            .then([circle = radiusImage_] { circle->removeSelf(); });
    }
}

void TowerRally::eventTouch(const Touch& touch) {
    // Only the start of a touch can pick a tower, so a finger that is dragged across one goes on
    // aiming.
    Tower* touchedTower = touch.isBegan() ? battle_.touches().getClickTower(touch.point) : nullptr;
    if (!touchedTower) return follow(touch);
    removeBackImage();
    touchedTower->menu().showMenu();
}

void TowerRally::follow(const Touch& touch) {
    if (!isOn_) return;
    const Aim aim = aimAt(touch.point);
    if (!touch.isOver()) return showMarker(aim);
    // The mode must end before the order is given, because ending it clears the marker on which
    // `giveOrder` shows its confirmation. A cancelled touch also ends the mode, but gives no
    // order.
    removeBackImage();
    if (touch.isEnded()) giveOrder(aim);
}

bool TowerRally::reaches(const GameUnit& man, Vec2 point) const {
    // Measured from the tower, not from the warrior. A melee reach of 30 allows targets up to 180
    // away.
    const float reach = RANGE + (isShooter(man) ? man.range.get() : man.melee);
    return fieldDist2(point, tower_.spot) < reach * reach;
}

bool TowerRally::isInAttackRange(Vec2 point, bool isTarget) const {
    if (!isTarget) return fieldDist2(point, tower_.spot) < POINTING_RANGE2;
    return std::ranges::any_of(tower_.warriors(),
                               [&](const GameUnit* man) { return reaches(*man, point); });
}

bool TowerRally::isFitTarget(const GameUnit& enemy) const {
    return std::ranges::any_of(tower_.warriors(),
                               [&enemy](const GameUnit* man) { return mayAttack(*man, enemy); });
}

TowerRally::Aim TowerRally::aimAt(Vec2 point) const {
    GameUnit* enemy = battle_.touches().getUnitInCube(point);
    const bool isTarget = enemy != nullptr;
    if (!isInAttackRange(point, isTarget)) {
        return {.point = point, .enemy = enemy, .place = std::nullopt};
    }
    // A point 240 away can still be pointed at (the limit is about 242), but the distance is cut
    // to 150. Straight below the tower, that is about 113 on the screen after the division by
    // 1.33.
    const float distance = std::min(RANGE, std::sqrt(fieldDist2(point, tower_.spot)));
    const Vec2 step = direction(angleOf(point - tower_.spot)) * distance;
    // The range is an ellipse on the screen, as `fieldDist2` measures.
    const Vec2 inRange = tower_.spot + Vec2{step.x, step.y / 1.33F};
    return {.point = point, .enemy = enemy, .place = battle_.pathFinder.getEmptyPoint(inRange)};
}

void TowerRally::showMarker(const Aim& aim) {
    OrderMarker& marker = battle_.touches().marker;
    const bool isOnTower =
        fieldDist2(aim.point, tower_.spot) <= NO_MARKER_WITHIN * NO_MARKER_WITHIN;
    if (isOnTower) {
        marker.removeEffect();
    } else if (!aim.place) {
        marker.showCross(aim.point);
    } else if (aim.enemy && isFitTarget(*aim.enemy)) {
        marker.showFight(*aim.enemy);
    } else {
        marker.showMove(*aim.place);
    }
}

void TowerRally::giveOrder(const Aim& aim) {
    // Without a place, the point was out of reach, even if there is an enemy.
    if (!aim.place) return battle_.touches().marker.refuse(aim.point);
    battle_.playSound("sndFlag");
    if (aim.enemy) {
        attack(*aim.enemy, aim.point);
    } else if (isInAttackRange(*aim.place)) {
        battle_.touches().marker.confirmMove(*aim.place);
        tower_.rallyAt(*aim.place);
    } else {
        // The nearest free place is out of range, so only later warriors are sent there.
        tower_.moveToPoint = aim.place;
    }
    playSomeVoiseSound();
}

void TowerRally::attack(GameUnit& enemy, Vec2 point) {
    for (GameUnit* man : tower_.warriors()) {
        const bool canObey = !man->isDead && mayAttack(*man, enemy) && reaches(*man, point);
        if (!canObey) continue;
        // Melee warriors get a new place to stay on the line towards the enemy, at most 150 from
        // the tower. Shooters keep theirs.
        if (!isShooter(*man)) {
            const Vec2 toEnemy = enemy.position() - tower_.spot;
            const float distance = std::min(RANGE, toEnemy.length());
            man->pointToStay = tower_.spot + direction(angleOf(toEnemy)) * distance;
        }
        attackTargetCommand(*man, enemy);
        // Inside the loop, so that the fight is confirmed only if at least one warrior obeys.
        battle_.touches().marker.confirmFight(enemy);
    }
}

void TowerRally::playSomeVoiseSound() {
    // One voice is enough, because all warriors of a tower are of the same type.
    for (const GameUnit* man : tower_.warriors()) {
        // If all warriors are dead, no voice is played.
        if (man->isDead) continue;
        battle_.game.sounds.playVoice(man->data.type);
        return;
    }
}

}  // namespace ravel
