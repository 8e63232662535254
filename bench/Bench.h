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

/// How often this thread has asked for memory so far.
std::size_t allocationCount();

/// Takes pages and shows nothing: what is left of a picture is the game's own share.
class NoTextures final : public Textures {
public:
    Place reserve(int width, int height) override { return {0, 0, 0, width, height}; }
    void release(const Place&) override {}
    void upload(const Place&, const std::uint8_t*) override {}
    Bitmap decode(const std::string&) const override { return {}; }
};

}  // namespace ravel
