// Small helper functions without side effects: numbers and times as texts, and geometry that
// engine/Geometry.h doesn't have.
#pragma once

#include <string>
#include <vector>

#include "engine/Geometry.h"
#include "services/state/Calendar.h"

namespace ravel {

class Localization;

// ---- texts

/// Writes at most 14 digits and no unnecessary zeros: "2400", "9.99". For ids and files; numbers
/// that players see are written by Localization::getNumber.
std::string numberText(double number);

/// The value for a placeholder: a text or a number.
struct TextValue {
    TextValue(std::string value) : text(std::move(value)) {}
    TextValue(std::string_view value) : text(value) {}
    TextValue(const char* value) : text(value) {}
    template <class Number>
        requires std::is_arithmetic_v<Number>
    TextValue(Number value) : text(numberText(static_cast<double>(value))), isNumber(true) {}
    /// Writes only the digits that a float really has: 0.3, not 0.30000001192093.
    TextValue(float value);

    std::string text;
    bool isNumber = false;
};

/// Replaces {1} by the first value, {2} by the second and so on. Other braces stay.
std::string replace(std::string_view text, const std::vector<TextValue>& values);

/// Formats a duration with its two largest units: "2 h 5 min". A negative one counts as 0 seconds.
std::string getTimeString(Localization& texts, Seconds seconds);

struct ClockForm {
    bool noTenth = false;  ///< omits ".0" after whole seconds
    bool isShort = false;  ///< omits the hours if there are none
};
/// Formats a duration like a clock: "0:01:05.0", or "01:05" with both options. Whole days are left
/// out.
std::string getTime(Localization& texts, double seconds, ClockForm form = {});
/// Formats a number of ticks as seconds and hundredths: "1:50".
std::string getITime(int ticks);

/// Returns the price before a discount (0.5 means half off), written like `price`: "$4.99" gives
/// "$9.99". A text without digits is returned unchanged.
std::string addPercent(std::string_view price, double discount);

// ---- geometry

/// True if the point is inside the box, not on its edge.
inline bool isInCube(Vec2 point, Vec2 centre, Vec2 size) {
    return std::abs(point.x - centre.x) < size.x / 2 && std::abs(point.y - centre.y) < size.y / 2;
}
/// Returns evenly spaced points between `from` (left out) and `to` (included), at least `step`
/// apart. There are none if `from` and `to` are nearer to each other than `step`.
std::vector<Vec2> getPointsArray(Vec2 from, Vec2 to, float step);

}  // namespace ravel
