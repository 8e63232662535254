#include "battle/heroes/ManOrders.h"

#include "battle/FieldTouches.h"
#include "battle/ai/Conditions.h"
#include "battle/ai/UnitOrders.h"
#include "battle/heroes/HeroManager.h"
#include "battle/units/GameUnit.h"
#include "engine/Task.h"
#include "services/sound/SoundManager.h"

namespace ravel {
namespace {

GameUnit* targetAt(const GameUnit& man, Vec2 point) {
    GameUnit* enemy = man.battle.touches().getUnitInCube(point);
    const bool canAttack = enemy && !man.isDead && canHit(man, *enemy);
    return canAttack ? enemy : nullptr;
}

/// Returns the nearest free place on the screen, even if the mouse is outside the window. Returns
/// nothing if the unit is dead, because the portrait of a dead hero can be dragged, too.
std::optional<Vec2> freePlaceFor(const GameUnit& man, Vec2 point) {
    if (man.isDead) return std::nullopt;
    const Rect visible = man.battle.game.screen.visible().grown(-20);
    const Vec2 onScreen = point + Rect::around(point, {}).shiftInto(visible);
    return man.battle.pathFinder.getEmptyPoint(onScreen);
}

void previewOrder(const GameUnit& man, Vec2 point) {
    OrderMarker& marker = man.battle.touches().marker;
    if (GameUnit* enemy = targetAt(man, point)) return marker.showFight(*enemy);
    const std::optional<Vec2> place = freePlaceFor(man, point);
    if (place) {
        marker.showMove(*place);
    } else {
        marker.showCross(point);
    }
}

/// A vomiting hero can't move either, but still takes orders.
bool isHeldUp(const GameUnit& man) { return man.isStunned() || man.isHaveCast("Vomiting"); }

/// The player has seen that the hero accepts the order. If a stun interrupts it, the order is
/// therefore repeated afterwards.
Task carryOut(GameUnit& man, UrgentState order) {
    while (true) {
        co_await until([&] { return man.isDead || !man.unitAiManager.get()->isIn(order); });
        const bool isOnlyDelayed = !order->isDone && isHeldUp(man);
        if (!isOnlyDelayed) co_return;
        co_await until([&] { return !isHeldUp(man); });
        man.addUrgentState(order);
    }
}

void giveOrder(GameUnit& man, Vec2 point) {
    GameEngine& battle = man.battle;
    OrderMarker& marker = battle.touches().marker;
    UrgentState order;
    if (GameUnit* enemy = targetAt(man, point)) {
        order = attackTargetCommand(man, *enemy, true);
        marker.confirmFight(*enemy);
    } else {
        if (const std::optional<Vec2> place = freePlaceFor(man, point)) {
            order = moveCommand(man, *place, {.isStayPoint = true});
            marker.confirmMove(*place);
        } else {
            marker.refuse(point);
        }
        battle.playSound("sndFlag");
    }
    battle.game.sounds.playVoice(man.data.type);
    if (Hero* hero = battle.heroes().getHeroByMan(man); hero && order) {
        hero->task.cancel();
        hero->task = battle.scope.start(carryOut(man, order));
    }
}

}  // namespace

void followOrder(GameUnit& man, const Touch& onField) {
    if (!onField.isOver()) return previewOrder(man, onField.point);
    man.battle.touches().marker.removeEffect();
    if (onField.isEnded()) giveOrder(man, onField.point);
}

}  // namespace ravel
