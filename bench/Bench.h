// What the benchmarks share.
#pragma once

#include <benchmark/benchmark.h>

#include "engine/Page.h"
#include "model/Game.h"

namespace ravel {

class GameEngine;

Platform benchPlatform();

/// Orcs and knights along the road, who fight and never fall.
void addFighters(GameEngine& battle, int pairs);

/// As late in the journey as it still rains on the map.
void openAllPlaces(Game& game);

/// How often this thread has asked for memory so far.
std::size_t allocationCount();

}  // namespace ravel
