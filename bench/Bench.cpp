/*
 * Provides the benchmarks' common setup and replaces the global operator new and delete, so that
 * each thread counts its own allocations.
 */
#include "Bench.h"

#include <cstdlib>

#include "model/map/LevelsManager.h"
#include "model/map/MapDefinitions.h"

namespace {
thread_local std::size_t allocations = 0;
}

void* operator new(std::size_t size) {
    // Arrays count too, since the default operator new[] calls this one. Direct calls of malloc
    // don't.
    ++allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

namespace ravel {

Platform benchPlatform() { return {.folders = {RAVEL_ASSETS, RAVEL_DATA, {}}}; }

void openAllPlaces(Game& game) {
    for (const NodeData& place : game.levels.definitions.all()) {
        NodeRecord* record = game.levels.addLevel(place.name);
        if (record->type == NodeKind::level && place.name != "darkIsland6") record->progress = 3;
    }
}

std::size_t allocationCount() { return allocations; }

}  // namespace ravel
