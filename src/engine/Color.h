// A colour with components from 0 to 1. The alpha isn't multiplied into them.
#pragma once

#include <cstdint>

namespace ravel {

struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    // Takes red from the highest of three bytes: 0xFF8000 gives 255/255 = 1, 128/255 = about 0.5,
    // and 0. Bits above the 24th are masked away.
    static constexpr Color hex(std::uint32_t rgb, float alpha = 1) {
        const auto part = [rgb](int shift) { return static_cast<float>(rgb >> shift & 255) / 255; };
        return {part(16), part(8), part(0), alpha};
    }
    static constexpr Color grey(float level, float alpha = 1) {
        return {level, level, level, alpha};
    }

    constexpr Color withAlpha(float alpha) const { return {r, g, b, alpha}; }

    // Tints component by component, alpha included. White, the default colour, leaves the other
    // operand unchanged.
    friend constexpr Color operator*(const Color& x, const Color& y) {
        return {x.r * y.r, x.g * y.g, x.b * y.b, x.a * y.a};
    }
    // Compares exactly, without tolerance for rounding.
    friend constexpr bool operator==(const Color&, const Color&) = default;
};

inline constexpr Color WHITE{};
inline constexpr Color BLACK{0, 0, 0};
inline constexpr Color CLEAR{0, 0, 0, 0};

}  // namespace ravel
