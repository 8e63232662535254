// Where those can walk who keep to no road: a grid of cells 20 units wide over the whole painted
// field.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/Geometry.h"

namespace ravel {

/// Column and row, from 1.
struct Cell {
    int x = 1, y = 1;
    friend bool operator==(Cell, Cell) = default;
};

Cell getMapPoint(Vec2 place);
/// The middle of a cell.
Vec2 getLevelPoint(Cell cell);

class PathFinder {
public:
    /// As `maxSteps`: a goal that is blocked moves by three cells at most.
    static constexpr int NEARBY = 5;

    /// Rows with '.' where one can walk; none: everywhere.
    explicit PathFinder(const std::vector<std::string>& grid);

    /// The nearest free cell, no more than `maxSteps` - 2 steps away.
    std::optional<Cell> findPoint(Cell cell, int maxSteps = 1000) const;
    std::optional<Vec2> getEmptyPoint(Vec2 place, int maxSteps = NEARBY) const;
    /// The cells after `start` up to `target`, in eight directions; none if there is no way.
    std::vector<Cell> findWay(Cell start, Cell target);

private:
    Cell clamped(Cell cell) const;
    /// Cells are stored with a blocked rim, so that neighbours need no test for the edge.
    int indexOf(Cell cell) const { return cell.y * (width_ + 2) + cell.x; }
    Cell cellAt(int index) const { return {index % (width_ + 2), index / (width_ + 2)}; }
    bool isFree(Cell cell) const { return ground_[indexOf(cell)] == UNSEEN; }

    static constexpr std::uint8_t UNSEEN = 254, BLOCKED = 255;

    int width_;
    int height_;
    std::vector<std::uint8_t> ground_;  // which cells are free and which blocked
    std::vector<std::uint8_t> steps_;   // to the target, during a search; begins as the ground
    std::vector<int> queue_;
};

}  // namespace ravel
