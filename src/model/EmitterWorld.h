// Collects what emitters need from the game, for code that dresses a figure or adds an emitter to
// it.
#pragma once

#include "animation/Emitters.h"
#include "model/Game.h"

namespace ravel {

/// Particles move with the ticks of `scope`. They don't use the battle's random numbers, so that a
/// smoking hat can't change the outcome of a battle.
inline EmitterWorld emitterWorld(Game& game, Scope& scope, Group& sparks) {
    game.weather.start(scope, game.random);
    return {scope, game.pictures, game.effects, game.random, game.weather, sparks};
}

}  // namespace ravel
