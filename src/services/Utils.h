// Small pure functions that many corners of the game share: numbers and times as texts, and the
// geometry that engine/Geometry.h lacks.
#pragma once

#include <string>
#include <vector>

#include "engine/Geometry.h"
#include "services/state/Calendar.h"

namespace ravel {

class Localization;

// ---- texts

/// With 14 digits at most and no needless zeros: "2400", "9.99".
std::string numberText(double number);

/// What goes into a placeholder: a text or a number.
struct TextValue {
    TextValue(std::string value) : text(std::move(value)) {}
    TextValue(std::string_view value) : text(value) {}
    TextValue(const char* value) : text(value) {}
    template <class Number>
        requires std::is_arithmetic_v<Number>
    TextValue(Number value) : text(numberText(static_cast<double>(value))) {}
    /// Without the noise that widening it would bring to light: 0.3, not 0.30000001192093.
    TextValue(float value);

    std::string text;
};

/// Puts the n-th value for every {n}. Braces that stand for no value are left as they are.
std::string replace(std::string_view text, const std::vector<TextValue>& values);

/// A wait in its two largest units: "2 h 5 min". One that is over is 0 seconds.
std::string getTimeString(Localization& texts, Seconds seconds);

struct ClockForm {
    bool noTenth = false;  ///< whole seconds go without ".0"
    bool isShort = false;  ///< no hours while there are none
};
/// As a clock shows it: "0:01:05.0", or "01:05" in the shortest form. Days are dropped.
std::string getTime(double seconds, ClockForm form = {});
/// Ticks as seconds and hundredths: "1:50".
std::string getITime(int ticks);

/// The price before a discount (0.5: half was taken off), in the dress of the store's own text:
/// "$4.99" gives "$9.99". A text without digits stays as it is.
std::string addPercent(std::string_view price, double discount);

// ---- geometry

/// Strictly inside the box of that size.
inline bool isInCube(Vec2 point, Vec2 centre, Vec2 size) {
    return std::abs(point.x - centre.x) < size.x / 2 && std::abs(point.y - centre.y) < size.y / 2;
}
/// Evenly spaced and at least `step` apart, without `from` and with `to`; none if they are nearer.
std::vector<Vec2> getPointsArray(Vec2 from, Vec2 to, float step);

}  // namespace ravel
