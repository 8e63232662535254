/*
 * Checks at short intervals whether a living enemy is under the control's box, and moves the
 * control's alpha one step towards faint or back towards full. The check belongs to the scope
 * passed in and ends with it.
 */
#include "battle/hud/SeeThrough.h"

#include "battle/GameEngine.h"
#include "battle/units/GameUnit.h"

namespace ravel {
namespace {

constexpr float FAINTEST = 0.45F;
constexpr float FADE_STEP = 0.14F;
constexpr int PERIOD = 3;  ///< ticks

/// Whether one of them is under that part of the field.
bool isOverEnemy(const GameEngine& battle, const Rect& place) {
    return std::ranges::any_of(battle.manArray(), [&place](const GameUnit* unit) {
        return unit->team == TEAM_ENEMY && !unit->isDead && place.contains(unit->hartPoint());
    });
}

}  // namespace

void letSeeThrough(GameEngine& battle, Scope& scope, const Ref<Node>& control, Rect box) {
    scope.every(ticks(PERIOD), [&battle, control, box, shown = 1.F]() mutable {
        const Group& field = *battle.mcUnitsContainer;
        const Vec2 from = field.contentToLocal(control->localToContent({box.left, box.top}));
        const Vec2 to = field.contentToLocal(control->localToContent({box.right, box.bottom}));
        const float step =
            isOverEnemy(battle, {from.x, from.y, to.x, to.y}) ? -FADE_STEP : FADE_STEP;
        const float next = std::clamp(shown + step, FAINTEST, 1.F);
        // From full, four checks give 0.86, 0.72, 0.58 and then 0.45, where the clamp stops 0.44.
        // At either limit nothing is written.
        if (next != shown) control->alpha = shown = next;
    });
}

}  // namespace ravel
