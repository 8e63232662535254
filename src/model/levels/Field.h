// The ground that a battle is fought on, as the forge made it from the level's drawing (see
// docs/assets.md). A plain value: tests make their own.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/Geometry.h"

namespace ravel {

/// Points 10 units apart, from the entry to the exit.
using Road = std::vector<Vec2>;

struct Field {
    /// A defended exit.
    struct Mark {
        Vec2 place;
        /// A point towards which it moves, by as much as the screen is wider than the design area.
        std::optional<Vec2> towards;
        std::optional<float> rotation;
    };
    struct Decoration {
        std::string skin;
        Vec2 place;
        Vec2 scale;
    };

    static Field load(const std::string& assetsFolder, const std::string& name);

    std::string picture;  ///< its file among the assets; empty: none
    std::string left;     ///< what wide screens show beside it
    std::string right;
    /// Outlines of the trees and rocks there from which a road comes, or into which it goes.
    std::vector<std::vector<Vec2>> groves;
    std::vector<Road> roads;
    std::vector<Vec2> spots;
    std::vector<Mark> marks;
    std::vector<Decoration> decorations;
    /// Rows of cells, '.' where one can walk. Empty: everywhere.
    std::vector<std::string> grid;
};

}  // namespace ravel
