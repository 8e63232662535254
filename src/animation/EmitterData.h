// What comes out of a part of a figure, as a plain value; data/heroes/README.md explains the keys.
#pragma once

#include <optional>
#include <string>

#include "engine/Geometry.h"

namespace ravel {

class Record;

enum class EmitterKind {
    Animation,
    Emitter,  ///< sparks
    Fire,
    FireEmitter,
    FireSword,
    FireSwordEmmiter,
    Smoke,
    Steam,
};

struct EmitterData {
    EmitterKind name = EmitterKind::Emitter;
    Vec2 offset{};  ///< from the part's middle
    float scale = 1;
    std::string type{};               ///< Animation: the effect
    std::optional<float> rotation{};  ///< Animation: degrees off the part, with which it turns
    int d = 1;                        ///< Animation: below 0 it is behind the part
    int random = 0;                   ///< Smoke: how many of ten ticks go without a puff

    friend bool operator==(const EmitterData&, const EmitterData&) = default;
};

EmitterData readEmitter(const Record& record);

}  // namespace ravel
