// Texts from outside may nest their values without end. Reading, copying and writing those recurse,
// so that depth is paid for with stack, and with time that grows faster than the text.
#pragma once

#include <string_view>

namespace ravel {

/// Whether a JSON text nests deeper than anything that the game reads.
inline bool isTooDeep(std::string_view json) {
    constexpr int MAX_DEPTH = 64;
    int depth = 0;
    bool isQuoted = false;
    for (std::size_t i = 0; i < json.size() && depth <= MAX_DEPTH; ++i) {
        const char letter = json[i];
        if (letter == '\\') ++i;
        if (letter == '"') isQuoted = !isQuoted;
        if (isQuoted) continue;
        if (letter == '[' || letter == '{') ++depth;
        if (letter == ']' || letter == '}') --depth;
    }
    return depth > MAX_DEPTH;
}

}  // namespace ravel
