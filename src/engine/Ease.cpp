/*
 * Derives every curve but the linear one from a family's "in" form, by mirroring it or joining two
 * halves. Family and variant are calculated from the position in `Ease`, so that enum, `NAMES` and
 * `Family` must keep matching orders.
 */
#include "engine/Ease.h"

#include <array>

#include "engine/EnumNames.h"
#include "engine/Geometry.h"

namespace ravel {
namespace {

constexpr std::array<std::string_view, 25> NAMES{
    "linear",    "inSine",     "outSine",    "inOutSine",   "inQuad",    "outQuad",    "inOutQuad",
    "inCubic",   "outCubic",   "inOutCubic", "inQuart",     "outQuart",  "inOutQuart", "inQuint",
    "outQuint",  "inOutQuint", "inExpo",     "outExpo",     "inOutExpo", "inBack",     "outBack",
    "inOutBack", "inElastic",  "outElastic", "inOutElastic"};

enum class Family { Sine, Quad, Cubic, Quart, Quint, Expo, Back, Elastic };

constexpr float OVERSHOOT = 1.70158F;

float easeIn(Family family, float t, float overshoot = OVERSHOOT) {
    constexpr float PERIOD = 0.3F;
    switch (family) {
        case Family::Sine: return 1 - std::cos(t * PI / 2);
        case Family::Quad: return t * t;
        case Family::Cubic: return t * t * t;
        case Family::Quart: return t * t * t * t;
        case Family::Quint: return t * t * t * t * t;
        case Family::Expo: return std::exp2(10 * (t - 1));
        // Dips below 0 first: at 0.5 the usual overshoot gives about -0.088.
        case Family::Back: return t * t * ((overshoot + 1) * t - overshoot);
        case Family::Elastic: return std::exp2(10 * (t - 1)) * std::cos((t - 1) * 2 * PI / PERIOD);
    }
    return t;
}

}  // namespace

float ease(Ease curve, float time) {
    // The ends are answered here because some formulas miss them: `Expo` gives 2^-10 at 0, not 0.
    if (time <= 0) return 0;
    if (time >= 1) return 1;
    if (curve == Ease::linear) return time;
    // For `inOutCubic`, number 9, this is 8: 8 / 3 = 2 is `Cubic`, and the remainder 2 means
    // inOut.
    const int indexAfterLinear = static_cast<int>(curve) - 1;
    const auto family = static_cast<Family>(indexAfterLinear / 3);
    const int variant = indexAfterLinear % 3;  // in, out, inOut
    if (variant == 0) return easeIn(family, time);
    // Runs the curve backwards from the end: `outQuad` at 0.25 gives 1 - 0.75 * 0.75 = 0.4375.
    if (variant == 1) return 1 - easeIn(family, 1 - time);
    // `inOutBack` overshoots at both ends. It needs a larger overshoot, because each half covers
    // only half of the distance.
    const float overshoot = 1.525F * OVERSHOOT;
    // Both halves meet at 0.5. `inOutQuad` at 0.75 gives 1 - 0.25 / 2 = 0.875.
    return time < 0.5F ? easeIn(family, 2 * time, overshoot) / 2
                       : 1 - easeIn(family, 2 - 2 * time, overshoot) / 2;
}

std::span<const std::string_view> easeNames() { return NAMES; }

std::optional<Ease> easeByName(std::string_view name) { return enumByName<Ease>(NAMES, name); }

}  // namespace ravel
