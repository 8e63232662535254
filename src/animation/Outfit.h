// What a figure wears: pictures that are drawn in place of those of some of its parts. It is a
// plain value, so two figures of one skin can be dressed differently; `wear` (Emitters.h) puts it
// on.
#pragma once

#include <string>
#include <vector>

#include "animation/EmitterData.h"

namespace ravel {

struct WornPicture {
    std::string part;     ///< of the figure: "Helmet"
    std::string picture;  ///< of the sheet "items": "items/KnightHead/Helmet"
    std::vector<EmitterData> emitters{};

    friend bool operator==(const WornPicture&, const WornPicture&) = default;
};

/// Names no part twice. A figure passes over the parts that it doesn't have.
using Outfit = std::vector<WornPicture>;

}  // namespace ravel
