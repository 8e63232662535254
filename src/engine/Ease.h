// The curves of motion. Each takes the share of the time that has passed to the share of the way
// that is done; all begin at 0 and end at 1.
#pragma once

#include <optional>
#include <span>
#include <string_view>

namespace ravel {

// clang-format off
enum class Ease {
    linear,
    inSine, outSine, inOutSine,
    inQuad, outQuad, inOutQuad,
    inCubic, outCubic, inOutCubic,
    inQuart, outQuart, inOutQuart,
    inQuint, outQuint, inOutQuint,
    inExpo, outExpo, inOutExpo,
    inBack, outBack, inOutBack,
    inElastic, outElastic, inOutElastic,
};
// clang-format on

float ease(Ease curve, float time);

/// As data writes them, in the order of `Ease`.
std::span<const std::string_view> easeNames();
std::optional<Ease> easeByName(std::string_view name);

}  // namespace ravel
