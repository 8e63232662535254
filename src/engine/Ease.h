// Easing curves for tweens. Each maps the elapsed share of the time to the share of the distance;
// all begin at 0 and end at 1.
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

/// The names used in data files, in the order of `Ease`.
std::span<const std::string_view> easeNames();
std::optional<Ease> easeByName(std::string_view name);

}  // namespace ravel
