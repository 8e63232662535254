// Finds paths for units that leave the roads. The whole painted field is a grid of cells, each 20
// units wide.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/Geometry.h"

namespace ravel {

/// Column and row, counted from 1.
struct Cell {
    int x = 1, y = 1;
    friend bool operator==(Cell, Cell) = default;
};

Cell getMapPoint(Vec2 place);
/// Returns the centre of a cell.
Vec2 getLevelPoint(Cell cell);

class PathFinder {
public:
    /// A value for `maxSteps`: a blocked goal is moved by three cells at most.
    static constexpr int NEARBY = 5;

    /// `grid` has a string for each row; '.' is a free cell. If it is empty, all cells are free.
    explicit PathFinder(const std::vector<std::string>& grid);

    /// Returns the nearest free cell, at most `maxSteps` - 2 steps away.
    std::optional<Cell> findPoint(Cell cell, int maxSteps = 1000) const;
    std::optional<Vec2> getEmptyPoint(Vec2 place, int maxSteps = NEARBY) const;
    /// Returns the cells of the path from `start` (excluded) to `target` (included), in eight
    /// directions. Empty if there is no path.
    std::vector<Cell> findWay(Cell start, Cell target);

private:
    Cell clamped(Cell cell) const;
    /// The stored grid has a border of blocked cells, so that neighbours can be read without range
    /// checks.
    int indexOf(Cell cell) const { return cell.y * (width_ + 2) + cell.x; }
    Cell cellAt(int index) const { return {index % (width_ + 2), index / (width_ + 2)}; }
    bool isFree(Cell cell) const { return ground_[indexOf(cell)] == UNSEEN; }

    static constexpr std::uint8_t UNSEEN = 254, BLOCKED = 255;

    int width_;
    int height_;
    std::vector<std::uint8_t> ground_;  // free and blocked cells
    std::vector<std::uint8_t> steps_;   // distances to the target, during a search
    std::vector<int> queue_;
};

}  // namespace ravel
