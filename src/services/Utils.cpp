#include "services/Utils.h"

#include <array>
#include <charconv>

#include "engine/Clock.h"
#include "services/Localization.h"

namespace ravel {
namespace {

constexpr std::string_view DIGITS = "0123456789";

std::string withDigits(double number, int digits) {
    std::array<char, 32> text{};
    const double unsignedZero = number + 0.0;
    return {text.data(), std::to_chars(text.begin(), text.end(), unsignedZero,
                                       std::chars_format::general, digits)
                             .ptr};
}

std::string twoDigits(std::int64_t number) {
    return (number < 10 ? "0" : "") + std::to_string(number);
}

/// The digits of a price and its decimal point, without what only groups them.
std::string bareNumber(std::string_view written) {
    std::string number;
    for (std::size_t i = 0; i < written.size(); ++i) {
        const char letter = written[i];
        const std::string_view next = written.substr(i + 1, 3);
        const bool isGroup = next.size() == 3 && next.find_first_not_of(DIGITS) == next.npos;
        if (DIGITS.find(letter) != DIGITS.npos) {
            number += letter;
        } else if ((letter == '.' || letter == ',') && !isGroup &&
                   number.find('.') == number.npos) {
            number += '.';
        }
    }
    return number;
}

}  // namespace

std::string numberText(double number) { return withDigits(number, 14); }

TextValue::TextValue(float value) : text(withDigits(value, 7)) {}

std::string replace(std::string_view text, const std::vector<TextValue>& values) {
    std::string filled;
    for (std::size_t open = text.find('{'); open != text.npos; open = text.find('{')) {
        filled += text.substr(0, open);
        text.remove_prefix(open + 1);
        std::size_t n = 0;
        const char* end = std::from_chars(text.begin(), text.end(), n).ptr;
        if (end != text.end() && *end == '}' && n >= 1 && n <= values.size()) {
            filled += values[n - 1].text;
            text = {end + 1, text.end()};
        } else {
            filled += '{';
        }
    }
    return filled += text;
}

std::string getTimeString(Localization& texts, Seconds seconds) {
    if (seconds >= DAY)
        return texts.getText("time_day_hour", {seconds / DAY, seconds % DAY / HOUR});
    if (seconds >= HOUR) {
        return texts.getText("time_hour_minute", {seconds / HOUR, seconds % HOUR / MINUTE});
    }
    if (seconds >= MINUTE)
        return texts.getText("time_minute_sec", {seconds / MINUTE, seconds % MINUTE});
    return texts.getText("time_second", {std::max<Seconds>(seconds, 0)});
}

std::string getTime(double seconds, ClockForm form) {
    const double ofDay = seconds - std::floor(seconds / DAY) * DAY;
    const auto tenths = static_cast<Seconds>(ofDay * 10);
    const Seconds whole = tenths / 10;

    std::string text = twoDigits(whole % HOUR / MINUTE) + ":" + twoDigits(whole % MINUTE);
    if (!form.noTenth || tenths % 10 != 0) text += "." + std::to_string(tenths % 10);
    return form.isShort && whole < HOUR ? text : std::to_string(whole / HOUR) + ":" + text;
}

std::string getITime(int ticks) {
    return std::to_string(ticks / FRAMES_PER_SECOND) + ":" +
           twoDigits(ticks % FRAMES_PER_SECOND * 100 / FRAMES_PER_SECOND);
}

std::string addPercent(std::string_view price, double discount) {
    const std::size_t first = price.find_first_of(DIGITS);
    if (first == price.npos || discount >= 1) return std::string(price);
    const std::size_t end = price.find_last_of(DIGITS) + 1;
    const std::string number = bareNumber(price.substr(first, end - first));
    double now = 0;
    std::from_chars(number.data(), number.data() + number.size(), now);

    double before = std::floor(now / (1 - discount) * 100) / 100;
    if (number.find(".99") != number.npos) {
        before = std::floor(before) + 0.99;
    } else if (number.find('.') == number.npos) {
        before = std::floor(before + 0.5);
    }
    return std::string(price.substr(0, first)) + numberText(before) +
           std::string(price.substr(end));
}

std::vector<Vec2> getPointsArray(Vec2 from, Vec2 to, float step) {
    const auto count = static_cast<int>((to - from).length() / step);
    std::vector<Vec2> points;
    for (int i = 1; i <= count; ++i) {
        points.push_back(lerp(from, to, static_cast<float>(i) / static_cast<float>(count)));
    }
    return points;
}

}  // namespace ravel
