// Protects against JSON from outside that is nested too deeply. Such values are read, copied and
// written recursively, which could overflow the stack.
#pragma once

#include <string_view>

namespace ravel {

/// True if the JSON is nested deeper than any file of the game.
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
