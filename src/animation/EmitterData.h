// Describes what comes out of a part of a figure, such as fire or smoke. data/heroes/README.md
// explains the keys.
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
    Vec2 offset{};  ///< from the middle of the part
    float scale = 1;
    std::string type{};               ///< Animation: the name of the effect
    std::optional<float> rotation{};  ///< Animation: angle to the part, if it turns with it
    int d = 1;                        ///< Animation: if negative, it is behind the part
    int random = 0;  ///< Smoke: in how many of ten ticks there is no smoke, on average

    friend bool operator==(const EmitterData&, const EmitterData&) = default;
};

EmitterData readEmitter(const Record& record);

}  // namespace ravel
