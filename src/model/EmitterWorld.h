// What the game gives to code that dresses a figure or attaches an emitter to it.
#pragma once

#include "animation/Emitters.h"
#include "model/Game.h"

namespace ravel {

/// Particles fly on the ticks of `scope`. They never draw on a battle's chance, so that a smoking
/// hat can't change its outcome.
inline EmitterWorld emitterWorld(Game& game, Scope& scope, Group& sparks) {
    auto& weather = game.shared<Weather>();
    weather.start(scope, game.random);
    return {scope, game.pictures, game.effects, game.random, weather, sparks};
}

}  // namespace ravel
