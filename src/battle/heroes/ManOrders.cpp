#include "battle/heroes/ManOrders.h"

#include "battle/FieldTouches.h"
#include "battle/ai/Conditions.h"
#include "battle/ai/UnitOrders.h"
#include "battle/units/GameUnit.h"
#include "services/sound/SoundManager.h"

namespace ravel {
namespace {

GameUnit* targetAt(const GameUnit& man, Vec2 point) {
    GameUnit* enemy = man.battle.touches().getUnitInCube(point);
    return enemy && !man.isDead && canHit(man, *enemy) ? enemy : nullptr;
}

/// The free place that an order means. A mouse may let go beside the window: he stays in sight.
/// The portrait of a hero who has fallen can be dragged, too.
std::optional<Vec2> placeFor(const GameUnit& man, Vec2 point) {
    if (man.isDead) return std::nullopt;
    const Rect seen = man.battle.game.screen.visible().grown(-20);
    return man.battle.pathFinder.getEmptyPoint(point + Rect::around(point, {}).shiftInto(seen));
}

void previewOrder(const GameUnit& man, Vec2 point) {
    OrderMarker& marker = man.battle.touches().marker;
    if (GameUnit* enemy = targetAt(man, point)) return marker.showFight(*enemy);
    const std::optional<Vec2> place = placeFor(man, point);
    place ? marker.showMove(*place) : marker.showCross(point);
}

/// Only an order that he can follow is confirmed, by mark, flag and voice.
void giveOrder(GameUnit& man, Vec2 point) {
    GameEngine& battle = man.battle;
    OrderMarker& marker = battle.touches().marker;
    if (GameUnit* enemy = targetAt(man, point)) {
        attackTargetCommand(man, *enemy, true);
        marker.confirmFight(*enemy);
    } else if (const std::optional<Vec2> place = placeFor(man, point)) {
        moveCommand(man, *place, {.isStayPoint = true});
        marker.confirmMove(*place);
        battle.playSound("sndFlag");
    } else {
        return marker.refuse(point);
    }
    battle.game.sounds.playVoice(man.data.type);
}

}  // namespace

void followOrder(GameUnit& man, const Touch& onField) {
    if (!onField.isOver()) return previewOrder(man, onField.point);
    man.battle.touches().marker.removeEffect();
    if (onField.isEnded()) giveOrder(man, onField.point);
}

}  // namespace ravel
