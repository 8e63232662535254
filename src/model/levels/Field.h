// The ground of a battle. `tools/forge` generates it from the level's drawing (see docs/assets.md).
// Tests create their own.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/Geometry.h"

namespace ravel {

/// Points from the entry to the exit, 10 units apart except near the two ends.
using Road = std::vector<Vec2>;

struct Field {
    /// The mark at an exit that the player defends.
    struct Mark {
        Vec2 place;
        /// On screens that are wider than the game's design, the mark is moved towards this point,
        /// by `openIndent`.
        std::optional<Vec2> towards;
        std::optional<float> rotation;
    };
    struct Decoration {
        std::string skin;
        Vec2 place;
        Vec2 scale;
    };

    static Field load(const std::string& assetsFolder, const std::string& name);

    std::string picture;  ///< file name in the assets; empty if there is none
    std::string left;     ///< the pictures beside the field on wide screens
    std::string right;
    /// Outlines of the trees and rocks on `left` and `right` that hide the ends of roads.
    std::vector<std::vector<Vec2>> groves;
    std::vector<Road> roads;
    std::vector<Vec2> spots;
    std::vector<Mark> marks;
    std::vector<Decoration> decorations;
    /// Rows of cells; units can walk where there is a '.'. If empty, they can walk everywhere.
    std::vector<std::string> grid;
};

}  // namespace ravel
