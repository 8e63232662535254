/*
 * Writes numbers, durations and prices as texts, fills placeholders and spaces points along a
 * line. Floating-point numbers go through withDigits, which writes a plain '.' as decimal point;
 * the functions that take a Localization get words and the local point from there. addPercent
 * instead keeps the point that it finds in the price.
 */
#include "services/Utils.h"

#include <array>
#include <charconv>

#include "engine/Clock.h"
#include "services/Localization.h"

namespace ravel {
namespace {

constexpr std::string_view DIGITS = "0123456789";

std::string withDigits(double number, int digits) {
    std::array<char, 32> buffer{};
    // Adding 0.0 turns -0.0 into 0.0, which is written as "0" rather than "-0".
    const double withoutMinusZero = number + 0.0;
    const auto written = std::to_chars(buffer.begin(), buffer.end(), withoutMinusZero,
                                       std::chars_format::general, digits);
    return {buffer.data(), written.ptr};
}

std::string twoDigits(std::int64_t number) {
    return (number < 10 ? "0" : "") + std::to_string(number);
}

struct PriceNumber {
    std::string digits;       ///< with a decimal point, without separators between thousands
    char decimalPoint = '.';  ///< how the price writes this point
};

// Reads "1.299,50" as 1299.50 with ',' as the decimal point: the '.' stands before three digits
// and is dropped as a thousands separator, while the ',' stands before only two.
PriceNumber numberIn(std::string_view written) {
    PriceNumber number;
    for (std::size_t i = 0; i < written.size(); ++i) {
        const char letter = written[i];
        const bool isDigit = DIGITS.find(letter) != DIGITS.npos;
        const bool isSeparator = letter == '.' || letter == ',';
        const std::string_view nextThree = written.substr(i + 1, 3);
        const bool isBeforeThreeDigits =
            nextThree.size() == 3 && nextThree.find_first_not_of(DIGITS) == nextThree.npos;
        const bool hasPoint = number.digits.find('.') != std::string::npos;
        if (isDigit) {
            number.digits += letter;
        } else if (isSeparator && !isBeforeThreeDigits && !hasPoint) {
            number.digits += '.';
            number.decimalPoint = letter;
        }
    }
    return number;
}

}  // namespace

std::string numberText(double number) { return withDigits(number, 14); }

TextValue::TextValue(float value) : text(withDigits(value, 7)), isNumber(true) {}

std::string replace(std::string_view text, const std::vector<TextValue>& values) {
    std::string filled;
    for (std::size_t open = text.find('{'); open != text.npos; open = text.find('{')) {
        filled += text.substr(0, open);
        text.remove_prefix(open + 1);
        // Stays 0 if no number follows the brace or if it is too large for the type, so such a
        // brace is kept as text.
        std::size_t number = 0;
        const char* afterNumber = std::from_chars(text.begin(), text.end(), number).ptr;
        const bool isClosed = afterNumber != text.end() && *afterNumber == '}';
        const bool hasValue = number >= 1 && number <= values.size();
        if (isClosed && hasValue) {
            // The value goes straight to the result and isn't searched for placeholders itself.
            filled += values[number - 1].text;
            text = {afterNumber + 1, text.end()};
        } else {
            // Only the brace is copied and the search goes on right behind it, so the {1} in
            // "{{1}" is still filled in.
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

std::string getTime(Localization& texts, double seconds, ClockForm form) {
    // Rounding down also wraps negative times into the day: -1 becomes one second before midnight.
    const double sinceMidnight = seconds - std::floor(seconds / DAY) * DAY;
    // Cutting to whole tenths before splitting prevents a carry: 59.97 becomes 599 tenths, then 59
    // and 9, and never 60 seconds.
    const auto tenthsSinceMidnight = static_cast<Seconds>(sinceMidnight * 10);
    const Seconds wholeSeconds = tenthsSinceMidnight / 10;
    const Seconds tenth = tenthsSinceMidnight % 10;

    std::string text =
        twoDigits(wholeSeconds % HOUR / MINUTE) + ":" + twoDigits(wholeSeconds % MINUTE);
    const bool omitsTenth = form.noTenth && tenth == 0;
    if (!omitsTenth) text += texts.getText("decimal_point") + std::to_string(tenth);
    const bool omitsHours = form.isShort && wholeSeconds < HOUR;
    return omitsHours ? text : std::to_string(wholeSeconds / HOUR) + ":" + text;
}

std::string getITime(int ticks) {
    // Multiplying before dividing keeps the fraction, which integer division would otherwise cut
    // to 0.
    const int hundredths = ticks % FRAMES_PER_SECOND * 100 / FRAMES_PER_SECOND;
    return std::to_string(ticks / FRAMES_PER_SECOND) + ":" + twoDigits(hundredths);
}

std::string addPercent(std::string_view price, double discount) {
    const std::size_t first = price.find_first_of(DIGITS);
    // A discount of 1 would make the calculation below divide by zero.
    if (first == price.npos || discount >= 1) return std::string(price);
    const std::size_t end = price.find_last_of(DIGITS) + 1;
    const auto [number, decimalPoint] = numberIn(price.substr(first, end - first));
    double reducedPrice = 0;
    std::from_chars(number.data(), number.data() + number.size(), reducedPrice);

    double fullPrice = std::floor(reducedPrice / (1 - discount) * 100) / 100;
    const bool endsWith99 = number.find(".99") != number.npos;
    const bool isWhole = number.find('.') == number.npos;
    if (endsWith99) {
        fullPrice = std::floor(fullPrice) + 0.99;
    } else if (isWhole) {
        // A price of 300 at a discount of 0.3 gives 428.57 and is rounded to 429, so a price
        // without cents stays without cents.
        fullPrice = std::floor(fullPrice + 0.5);
    }
    const std::string currencyBefore(price.substr(0, first));
    const std::string currencyBehind(price.substr(end));
    std::string fullNumber = numberText(fullPrice);
    // Separators between thousands aren't put back: "1,299" at half price gives "2598".
    std::ranges::replace(fullNumber, '.', decimalPoint);
    return currencyBefore + fullNumber + currencyBehind;
}

std::vector<Vec2> getPointsArray(Vec2 from, Vec2 to, float step) {
    // Rounding the count down widens the gaps: a distance of 10 with a step of 3 gives 3 points,
    // 3.33 apart. With a count of 0 the loop doesn't run, so nothing is divided by it. The step
    // must be greater than 0.
    const auto count = static_cast<int>((to - from).length() / step);
    std::vector<Vec2> points;
    for (int i = 1; i <= count; ++i) {
        points.push_back(lerp(from, to, static_cast<float>(i) / static_cast<float>(count)));
    }
    return points;
}

}  // namespace ravel
