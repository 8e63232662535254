/*
 * Works out a move on the board by comparing the new card with its four neighbours. A taken card
 * keeps its values and moves one point from one side to the other, so the scores always add up to
 * 10.
 */
#include "model/minigames/DuelRules.h"

#include <algorithm>

namespace ravel {
namespace {

enum Edge : std::size_t { Left, Top, Right, Bottom };

struct Neighbour {
    int dx, dy;
    Edge own, theirs;
};
constexpr std::array<Neighbour, 4> NEIGHBOURS{{
    {-1, 0, Left, Right},
    {1, 0, Right, Left},
    {0, -1, Top, Bottom},
    {0, 1, Bottom, Top},
}};

constexpr bool isOnBoard(DuelCell cell) {
    return cell.x >= 0 && cell.x < DuelRules::WIDTH && cell.y >= 0 && cell.y < DuelRules::WIDTH;
}

}  // namespace

std::vector<DuelCell> DuelRules::makeStep(DuelSide side, const DuelValues& values, DuelCell cell) {
    cards_[indexOf(cell)] = {side, values};
    std::vector<DuelCell> taken;
    for (const auto& [dx, dy, own, theirs] : NEIGHBOURS) {
        const DuelCell beside{cell.x + dx, cell.y + dy};
        // Must come before `indexOf`: column -1 in row 1 would give index 2, which is a real cell
        // in row 0.
        if (!isOnBoard(beside)) continue;
        std::optional<Laid>& neighbour = cards_[indexOf(beside)];
        if (!neighbour || neighbour->side == side) continue;
        // An equal edge is enough: 4 takes 4, but 3 doesn't.
        if (values[own] < neighbour->values[theirs]) continue;
        neighbour->side = side;
        ++scores_[static_cast<std::size_t>(side)];
        --scores_[static_cast<std::size_t>(otherThan(side))];
        taken.push_back(beside);
    }
    return taken;
}

int DuelRules::getPlaceLeft() const {
    return static_cast<int>(std::ranges::count(cards_, false, &std::optional<Laid>::has_value));
}

}  // namespace ravel
