/*
 * Turns an object's members into pairs of number and value, and rejects keys that aren't plain
 * numbers.
 */
#include "engine/NumberedKeys.h"

#include <charconv>

namespace ravel {

std::vector<std::pair<int, Record>> numberedMembers(const Record& object, int first) {
    std::vector<std::pair<int, Record>> members;
    for (const auto& [name, value] : object.members()) {
        int number = 0;
        // `number` stays 0 if parsing fails; comparing the text below then rejects "x", "07" and
        // "7x".
        std::from_chars(name.data(), name.data() + name.size(), number);
        if (name != std::to_string(number) || number < first)
            value.fail("its key must be a number from " + std::to_string(first) + " on");
        members.emplace_back(number, value);
    }
    return members;
}

}  // namespace ravel
