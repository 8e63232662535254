// Splits texts into their characters.
#pragma once

#include <string_view>
#include <vector>

namespace ravel {

struct Utf8Character {
    char32_t code;  ///< REPLACEMENT if the bytes are no valid UTF-8
    std::string_view bytes;
};

inline constexpr char32_t REPLACEMENT = 0xFFFD;

/// The characters refer to the bytes of `utf8`, so the text must outlive them.
std::vector<Utf8Character> charactersOf(std::string_view utf8);

}  // namespace ravel
