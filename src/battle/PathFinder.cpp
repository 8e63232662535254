/*
 * Converts between field positions and grid cells, and searches the grid for a free cell or a
 * path. The map in `ground_` is filled once, on construction. `findWay` copies it to `steps_`,
 * numbers the cells outward from the target, and then walks from the start along falling numbers.
 * These buffers belong to the object, so two searches must not run in it at the same time.
 */
#include "battle/PathFinder.h"

#include <array>

#include "engine/ScreenGeometry.h"

namespace ravel {
namespace {

constexpr float CELL = 20;
constexpr int LONGEST_WAY = 98;

}  // namespace

// A position on the line between two cells belongs to the lower number: y = 40 gives row 2, and y
// = 45 gives row 3, whose centre is 50. There is no upper limit here; `clamped` applies it later.
Cell getMapPoint(Vec2 place) {
    const auto number = [](float at) {
        return std::max(1, static_cast<int>(std::ceil(at / CELL)));
    };
    return {number(place.x + X_INDENT), number(place.y)};
}

Vec2 getLevelPoint(Cell cell) {
    return {(static_cast<float>(cell.x) - 0.5F) * CELL - X_INDENT,
            (static_cast<float>(cell.y) - 0.5F) * CELL};
}

PathFinder::PathFinder(const std::vector<std::string>& grid)
    : width_(grid.empty() ? 69 : static_cast<int>(grid[0].size())),
      height_(grid.empty() ? 39 : static_cast<int>(grid.size())),
      ground_(indexOf({width_ + 2, height_ + 1}), BLOCKED) {
    for (int y = 1; y <= height_; ++y) {
        for (int x = 1; x <= width_; ++x) {
            if (grid.empty() || grid[y - 1].at(x - 1) == '.') ground_[indexOf({x, y})] = UNSEEN;
        }
    }
}

Cell PathFinder::clamped(Cell cell) const {
    return {std::clamp(cell.x, 1, width_), std::clamp(cell.y, 1, height_)};
}

std::optional<Cell> PathFinder::findPoint(Cell cell, int maxSteps) const {
    cell = clamped(cell);
    if (isFree(cell)) return cell;
    // Searches in growing rings: the cells that are `away` steps from `cell`, without diagonal
    // steps, and the four neighbours of each.
    for (int away = 0; away < std::min(maxSteps - 2, width_ + height_); ++away) {
        for (int y = std::max(1, cell.y - away); y <= std::min(height_, cell.y + away); ++y) {
            const int side = away - std::abs(y - cell.y);
            for (const int x : {cell.x - side, cell.x + side}) {
                if (x < 1 || x > width_) continue;
                for (const Cell next :
                     {Cell{x + 1, y}, Cell{x - 1, y}, Cell{x, y + 1}, Cell{x, y - 1}}) {
                    if (isFree(next)) return next;
                }
            }
        }
    }
    return std::nullopt;
}

std::optional<Vec2> PathFinder::getEmptyPoint(Vec2 place, int maxSteps) const {
    const std::optional<Cell> cell = findPoint(getMapPoint(place), maxSteps);
    return cell ? std::optional(getLevelPoint(*cell)) : std::nullopt;
}

std::vector<Cell> PathFinder::findWay(Cell start, Cell target) {
    const int from = indexOf(clamped(start));
    const int to = indexOf(clamped(target));
    if (ground_[from] == BLOCKED || ground_[to] == BLOCKED) return {};
    if (from == to) return {cellAt(to)};

    // Straight steps come first, since paths look better with them than with diagonal ones.
    const int row = width_ + 2;
    const std::array neighbours{row, 1, -1, -row, -row - 1, -row + 1, row - 1, row + 1};
    steps_ = ground_;
    steps_[to] = 0;
    queue_.assign(1, to);
    // Ends as soon as the start has a number, because all smaller distances are known by then. If
    // the queue runs out, the target is cut off. The limit also keeps distances below UNSEEN and
    // BLOCKED, which are stored in the same bytes.
    for (std::size_t head = 0; steps_[from] == UNSEEN; ++head) {
        if (head == queue_.size() || steps_[queue_[head]] >= LONGEST_WAY) return {};
        const int here = queue_[head];
        for (const int step : neighbours) {
            if (steps_[here + step] != UNSEEN) continue;
            steps_[here + step] = static_cast<std::uint8_t>(steps_[here] + 1);
            queue_.push_back(here + step);
        }
    }

    std::vector<Cell> way;
    way.reserve(steps_[from]);
    int here = from;
    while (here != to) {
        const auto isCloser = [&](int step) { return steps_[here + step] == steps_[here] - 1; };
        // A match always exists, since each numbered cell got its number from a neighbour that is
        // one step closer.
        here += *std::ranges::find_if(neighbours, isCloser);
        way.push_back(cellAt(here));
    }
    return way;
}

}  // namespace ravel
