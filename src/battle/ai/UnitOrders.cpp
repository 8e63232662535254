/*
 * Turns orders into urgent states. Move and attack orders pass through `give`, which releases a
 * unit from its fight before it adds the state; this is done for the unit and for each companion,
 * but only the unit's own order is returned. Teleporting and celebrating add their states
 * directly, without this release.
 */
#include "battle/ai/UnitOrders.h"

#include "battle/ai/States.h"
#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"

namespace ravel {
namespace {

/// Returns the position of a companion relative to its owner. `number` counts from 1. A single
/// companion stands to the lower left of the owner, or to the upper right if it flies.
Vec2 companionOffset(const std::vector<GameUnit*>& companions, std::size_t number) {
    constexpr float DISTANCE = 30;
    const bool isLoneFlyer = companions.size() == 1 && companions.front()->isFlying;
    const float turnedBack = isLoneFlyer ? 45 : 225;
    const float step = 360.F / static_cast<float>(companions.size());
    // Spreads the companions evenly on a circle; y grows downwards. Two of them get 180 - 225 =
    // -45 degrees (upper right) and 360 - 225 = 135 (lower left). A lone flyer gets 360 - 45 = 315
    // (upper right).
    const float degrees = step * static_cast<float>(number) - turnedBack;
    // These positions have always been calculated with 3.14 instead of pi.
    return direction(degrees * (3.14F / PI)) * DISTANCE;
}

UrgentState give(GameUnit& man, UrgentState order, bool isClear = true) {
    man.freeFromTarget();
    man.addUrgentState(order, isClear);
    return order;
}

/// Units of these types have an animation for giving somebody five.
bool canGiveFive(const GameUnit& man) { return man.type >= 100 && man.type <= 109; }

void celebrate(GameUnit& man) { man.addUrgentState(WinState(man), false); }

}  // namespace

UrgentState moveCommand(GameUnit& man, Vec2 point, Walk how, bool isClear) {
    const UrgentState order = give(man, MoveHeroState(man, point, how), isClear);
    // A copy, so that the loop and the angles stay valid if an order changes the array.
    const std::vector<GameUnit*> companions = man.friendChildsArray;
    for (std::size_t i = 0; i < companions.size(); ++i) {
        const Vec2 place = point + companionOffset(companions, i + 1);
        give(*companions[i], MoveHeroState(*companions[i], place, how), isClear);
    }
    return order;
}

UrgentState attackTargetCommand(GameUnit& man, GameUnit& enemy, bool isStayPoint) {
    const UrgentState order = give(man, attackState(man, enemy, isStayPoint));
    for (GameUnit* companion : std::vector(man.friendChildsArray))
        give(*companion, attackState(*companion, enemy, isStayPoint));
    return order;
}

void tpBack(GameUnit& man, int stepsCount) {
    if (man.isDead || !man.pointToGo || man.pointToGo->size() <= 2) return;
    const auto sparkle = [&man] {
        man.battle.createEffect(TELEPORT_EFFECT, man.position() + man.data.hartPoint,
                                {.scale = man.data.unitHeight / 30});
    };
    sparkle();
    const int here = man.pointToGo->resume(man.position(), man.currentPoint);
    // Point 2 is the earliest place to land: 20 steps back from point 50 lead to 30, but from
    // point 15 to 2. The size check above makes sure that this point exists.
    man.currentPoint = std::max(2, here - stepsCount);
    man.setPosition(man.pointToGo->point(man.currentPoint));
    sparkle();
    man.addUrgentState(StayState(1));
}

void makeHappy(GameEngine& battle) {
    constexpr float WITHIN_HAIL = 150, WITHIN_SIGHT = 1024;
    std::vector<GameUnit*> knights;
    // Knights are only collected here, because partners can't be chosen until all of them are
    // known.
    bigBumCommand(battle, {.isFriend = true, .count = 100}, [&](GameUnit& man) {
        if (canGiveFive(man)) {
            knights.push_back(&man);
        } else {
            celebrate(man);
        }
    });

    while (!knights.empty()) {
        GameUnit& knight = *knights.back();
        // Taken out before the search, so that the knight can't find itself as its nearest
        // neighbour.
        knights.pop_back();
        const auto squaredDistance = [&](const GameUnit* other) {
            return dist2(other->position(), knight.position());
        };
        const auto nearest = std::ranges::min_element(knights, {}, squaredDistance);
        const bool isAlone =
            nearest == knights.end() || squaredDistance(*nearest) >= WITHIN_SIGHT * WITHIN_SIGHT;
        if (isAlone) {
            celebrate(knight);
            continue;
        }
        // Refers to the unit and not to the vector's element, so it stays valid after the erase.
        GameUnit& partner = **nearest;
        knights.erase(nearest);
        if (squaredDistance(&partner) < WITHIN_HAIL * WITHIN_HAIL) {
            knight.addUrgentState(GiveFiveState(knight, partner));
            partner.addUrgentState(GiveFiveState(partner, knight));
        } else {
            // Knights 500 apart are both used up here and celebrate without giving five. From 1024
            // on, the other one would have stayed in the list for a later knight.
            celebrate(knight);
            celebrate(partner);
        }
    }
}

}  // namespace ravel
