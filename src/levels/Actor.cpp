/*
 * Gives scripts a puppet: the constructor creates the figure and puts it in the battle's scope,
 * and the methods only turn, move or remove it. leave() adds its own step to the handle that
 * runTo() returns, so a script can wait for either.
 */
#include "levels/Actor.h"

#include "battle/GameEngine.h"
#include "model/units/Roster.h"
#include "services/constants/Clips.h"

namespace ravel::levels {

Actor::Actor(GameEngine& battle, int type, Vec2 place)
    : figure(battle.scope.own(battle.effects.createAnim(
          *battle.mcUnitsContainer, battle.game.roster.getData(type).skin, place))),
      battle_(&battle) {
    face(-1);
}

void Actor::face(int facing) const {
    // The old sign is dropped and the size kept: an xScale of -0.8 becomes 0.8 for facing 1.
    figure->xScale = std::abs(figure->xScale) * static_cast<float>(facing);
}

Handle Actor::runTo(Vec2 place, int time) const {
    face(place.x < figure->x ? -1 : 1);
    figure->setSequence(ANIM_RUN);
    const Handle run = battle_->scope.tween(figure, ticks(time), {.x = place.x, .y = place.y});
    run.then([figure = figure] { figure->setSequence(ANIM_STAY); });
    return run;
}

Handle Actor::leave(Vec2 place, int time) const {
    const Handle run = runTo(place, time);
    run.then([figure = figure] { figure->removeSelf(); });
    return run;
}

Handle Actor::say(std::string_view key) const {
    const Vec2 overHead{0, figure->bounds().top - figure->y};
    return levels::say(*battle_, Speaker(figure, overHead), key);
}

}  // namespace ravel::levels
