/*
 * Turns the entries of a list into values for a window. An entry is either just a key, whose
 * number is looked up and converted to the shown unit, or a record that can name another source, a
 * factor, a fixed value or a sign.
 */
#include "model/cards/ShownValues.h"

#include "engine/Clock.h"

namespace ravel {
namespace {

/// `path` is a key, or several keys joined by dots: "data.time".
double numberAt(const Record& numbers, std::string_view path, int level) {
    // For "data.time", the record under "data" is searched for "time". The level is applied only
    // to the number at the end of the path.
    const std::size_t dot = path.find('.');
    if (dot == std::string_view::npos) return numbers[path].atLevel(level).as<double>();
    return numberAt(numbers[path.substr(0, dot)], path.substr(dot + 1), level);
}

// The whole key must match. A "chance" of 0.25 becomes 25, while a key such as "data.time" leaves
// its number unchanged.
double toShownUnit(std::string_view key, double number) {
    if (key == "time" || key == "reloading" || key == "stun") return number / FRAMES_PER_SECOND;
    if (key == "chance" || key == "crit") return number * 100;
    return number;
}

ShownValue readShownValue(const Record& entry, const Record& numbers, int level) {
    if (entry.isText()) {
        const auto key = entry.as<std::string>();
        return {key, toShownUnit(key, numberAt(numbers, key, level))};
    }
    ShownValue shown{.key = entry.get<std::string>("key"),
                     .sign = entry.get<std::string>("sign", "")};
    const std::optional<Record> fixedValue = entry.find("value");
    if (fixedValue) {
        // A fixed value isn't converted, so the data must give it in the shown unit.
        shown.value = fixedValue->atLevel(level).as<double>();
    } else {
        const double number = numberAt(numbers, entry.get("of", shown.key), level);
        const auto factor = entry.maybe<double>("times");
        // A factor replaces the conversion: a "time" of 60 with the factor 0.5 is shown as 30,
        // without a division by the frames per second.
        shown.value = factor ? number * *factor : toShownUnit(shown.key, number);
    }
    entry.expectNoMoreKeys();
    return shown;
}

}  // namespace

std::vector<ShownValue> readShownValues(const Record& list, const Record& numbers, int level) {
    std::vector<ShownValue> values;
    for (const Record& entry : list.items())
        values.push_back(readShownValue(entry, numbers, level));
    return values;
}

}  // namespace ravel
