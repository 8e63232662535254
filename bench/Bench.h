// Functions that several benchmarks use.
#pragma once

#include <benchmark/benchmark.h>

#include "engine/Page.h"
#include "model/Game.h"

namespace ravel {

class GameEngine;

Platform benchPlatform();

/// Adds pairs of orcs and soldiers along the road, who fight and never die.
void addFighters(GameEngine& battle, int pairs);

/// Opens all places, and wins all levels but the one after which it no longer rains on the map.
void openAllPlaces(Game& game);

/// Returns how often this thread has allocated memory so far.
std::size_t allocationCount();

}  // namespace ravel
