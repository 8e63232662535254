// Tells whether a part of the screen shows certain words.
#pragma once

#include <algorithm>

#include "engine/Text.h"

namespace ravel {

inline bool shows(const Node& node, std::string_view words) {
    if (const auto* text = dynamic_cast<const Text*>(&node))
        return text->text().find(words) != std::string::npos;
    const auto* group = dynamic_cast<const Group*>(&node);
    return group && std::ranges::any_of(group->children(),
                                        [&](const auto& child) { return shows(*child, words); });
}

}  // namespace ravel
