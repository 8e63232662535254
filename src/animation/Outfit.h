// What a figure wears: pictures that replace those of some of its parts. Two figures with the same
// skin can have different outfits; `wear` (Emitters.h) puts them on.
#pragma once

#include <string>
#include <vector>

#include "animation/EmitterData.h"

namespace ravel {

struct WornPicture {
    std::string part;     ///< a part of the figure: "Helmet"
    std::string picture;  ///< on the sheet "items": "items/KnightHead/Helmet"
    std::vector<EmitterData> emitters{};

    friend bool operator==(const WornPicture&, const WornPicture&) = default;
};

/// Each part is named only once. Parts that the figure doesn't have are ignored.
using Outfit = std::vector<WornPicture>;

}  // namespace ravel
