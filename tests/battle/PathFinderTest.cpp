// Compares the fast searches of PathFinder with plain ones, which spread over the whole grid wave
// by wave.
#include <gtest/gtest.h>

#include <filesystem>
#include <map>

#include "battle/PathFinder.h"
#include "engine/Random.h"
#include "model/levels/Field.h"
#include "support/Folders.h"

namespace ravel {
namespace {

using Grid = std::vector<std::string>;

// A copy of the grid with a border of OUTSIDE cells around it, so the searches can look at the
// neighbours of any grid cell without checking bounds. Cells therefore count from 1: grid[0][0] is
// Cell{1, 1}.
class Marks {
public:
    // Waves are numbered upwards from 2, so any mark of at least FIRST_WAVE means that the search
    // has reached the cell.
    static constexpr int OUTSIDE = -1, FREE = 0, BLOCKED = 1, FIRST_WAVE = 2;

    explicit Marks(const Grid& grid) : rows_(grid.size() + 2) {
        for (auto& row : rows_) row.assign(grid[0].size() + 2, OUTSIDE);
        for (std::size_t y = 0; y < grid.size(); ++y) {
            for (std::size_t x = 0; x < grid[y].size(); ++x)
                rows_[y + 1][x + 1] = grid[y][x] == '.' ? FREE : BLOCKED;
        }
    }

    int& operator[](Cell cell) { return rows_[cell.y][cell.x]; }
    // Lists the cells row by row, left to right. This order decides between equally short results,
    // so the comparison with PathFinder depends on it. The list is a copy, which lets callers
    // change marks while they go through it.
    std::vector<Cell> wave(int mark) const {
        std::vector<Cell> cells;
        for (int y = 0; y < std::ssize(rows_); ++y) {
            for (int x = 0; x < std::ssize(rows_[y]); ++x) {
                if (rows_[y][x] == mark) cells.push_back({x, y});
            }
        }
        return cells;
    }

private:
    std::vector<std::vector<int>> rows_;
};

// Spreads from a blocked cell through blocked cells and returns the first free one it touches,
// looking right, left, down and up. With maxSteps = 5 the waves 2, 3 and 4 are expanded, so a free
// cell is found at most 3 steps away. The marks are taken by value because the search overwrites
// them.
std::optional<Cell> plainFindPoint(Marks marks, Cell cell, int maxSteps) {
    if (marks[cell] == Marks::FREE) return cell;
    marks[cell] = Marks::FIRST_WAVE;
    for (int wave = Marks::FIRST_WAVE; wave < maxSteps; ++wave) {
        for (const auto [x, y] : marks.wave(wave)) {
            for (const Cell next : {Cell{x + 1, y}, {x - 1, y}, {x, y + 1}, {x, y - 1}}) {
                if (marks[next] == Marks::FREE) return next;
                if (marks[next] == Marks::BLOCKED) marks[next] = wave + 1;
            }
        }
    }
    return std::nullopt;
}

// Spreads from the target to the start, so that the parents lead forwards. The way leaves out the
// start and ends with the target; it is empty if there is none, and just the target if both are
// the same cell. A blocked start is never reached and also gives an empty way.
std::vector<Cell> plainFindWay(Marks marks, Cell start, Cell target) {
    if (marks[target] != Marks::FREE) return {};
    if (start == target) return {target};
    // Straight steps come last, and a straight step may replace a parent found in the same wave
    // while a diagonal one may not. Where several straight steps fit, the last one tried wins, so
    // reordering this list changes the ways.
    constexpr Cell STEPS[]{{-1, -1}, {-1, 1}, {1, -1}, {1, 1}, {0, -1}, {1, 0}, {0, 1}, {-1, 0}};
    std::map<std::pair<int, int>, Cell> parents;
    marks[target] = Marks::FIRST_WAVE;
    const auto hasReachedStart = [&] { return marks[start] >= Marks::FIRST_WAVE; };
    // The start is checked between waves, not inside one, so a straight parent can still replace a
    // diagonal one for it. Waves 2 to 99 allow ways of up to 98 steps.
    for (int wave = Marks::FIRST_WAVE; wave < 100 && !hasReachedStart(); ++wave) {
        for (const Cell cell : marks.wave(wave)) {
            for (const Cell step : STEPS) {
                const Cell next{cell.x + step.x, cell.y + step.y};
                const bool isStraight = step.x == 0 || step.y == 0;
                const bool isBetterParent = marks[next] == wave + 1 && isStraight;
                if (marks[next] != Marks::FREE && !isBetterParent) continue;
                marks[next] = wave + 1;
                parents[{next.x, next.y}] = cell;
            }
        }
    }
    if (!hasReachedStart()) return {};
    std::vector<Cell> way;
    Cell cell = start;
    // Each parent lies one wave nearer to the target, so the loop ends.
    while (cell != target) {
        cell = parents.at({cell.x, cell.y});
        way.push_back(cell);
    }
    return way;
}

TEST(PathFinder, FindsWhatThePlainSearchesFindOnRandomGrids) {
    // The fixed seed gives the same grids on each run, so a reported round can be repeated.
    Random random(7);
    int longWays = 0;
    for (int round = 0; round < 1000; ++round) {
        const int width = random.integer(1, 24), height = random.integer(1, 14);
        const double shareOfWalls = random.real();
        Grid grid(height, std::string(width, '.'));
        for (std::string& row : grid) {
            for (char& cell : row) cell = random.chance(shareOfWalls) ? '#' : '.';
        }
        // One finder serves all three searches of a round, so marks left over from an earlier
        // search would show up as a difference.
        PathFinder finder(grid);
        const auto chooseFreeCell = [&](int maxSteps) {
            const Cell cell{random.integer(1, width), random.integer(1, height)};
            const std::optional<Cell> found = finder.findPoint(cell, maxSteps);
            EXPECT_EQ(found, plainFindPoint(Marks(grid), cell, maxSteps)) << "round " << round;
            // Falls back to the blocked cell itself, so findWay is also compared for starts and
            // targets that are not free.
            return found.value_or(cell);
        };
        const Cell start = chooseFreeCell(40), target = chooseFreeCell(PathFinder::NEARBY);
        const std::vector<Cell> way = finder.findWay(start, target);
        ASSERT_EQ(way, plainFindWay(Marks(grid), start, target)) << "round " << round;
        if (way.size() > 3) ++longWays;
    }
    // Guards against a test that passes because nearly all ways are empty or trivial.
    EXPECT_GT(longWays, 100);
}

TEST(PathFinder, GivesUpBeyond98StepsAndKeepsToTheGrid) {
    PathFinder finder({std::string(100, '.')});
    // From column 1 to 99 takes 98 steps, the longest way allowed; column 100 would need 99.
    EXPECT_EQ(finder.findWay({1, 1}, {99, 1}).size(), 98);
    EXPECT_TRUE(finder.findWay({1, 1}, {100, 1}).empty());
    EXPECT_EQ(finder.getEmptyPoint({-500, -500}), (Vec2{-161, 10}));
    // Both cells lie outside the single row and are moved to its nearest cells, {99, 1} and {100,
    // 1}, which leaves one step.
    EXPECT_EQ(finder.findWay({99, 7}, {500, 500}), (std::vector<Cell>{{100, 1}}));
}

TEST(PathFinder, FindsAWayToEveryPlaceToWhichAUnitCanBeSentOnAnyField) {
    const std::string assets = shippedFolders().assets;
    for (const auto& file : std::filesystem::directory_iterator(assets + "/fields")) {
        if (file.path().extension() != ".json") continue;
        const std::string name = file.path().stem();
        const Field field = Field::load(assets, name);
        PathFinder finder(field.grid);
        const Road& road = field.roads[0];
        const std::optional<Cell> start = finder.findPoint(getMapPoint(road[road.size() / 2]));
        int unreachable = 0;
        // It is enough to check every fourth cell: each larger pocket of free cells contains one of
        // these.
        for (int y = 1; y <= std::ssize(field.grid); ++y) {
            // The first column shifts with the row: row 1 checks 2, 6, 10 and so on, row 2 checks
            // 3, 7, 11, row 4 checks 1, 5, 9.
            for (int x = 1 + y % 4; x <= std::ssize(field.grid[0]); x += 4) {
                // A blocked cell is replaced by a free one nearby, and a cell without one is
                // skipped, as no way could lead there.
                const std::optional<Cell> goal = finder.findPoint({x, y}, PathFinder::NEARBY);
                if (goal && finder.findWay(*start, *goal).empty()) ++unreachable;
            }
        }
        EXPECT_EQ(unreachable, 0) << name;
    }
}

}  // namespace
}  // namespace ravel
