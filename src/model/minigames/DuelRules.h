// The rules of a card duel: which cards change sides on its board of three by three cells. In a
// real duel the server decides this.
#pragma once

#include "model/minigames/DuelDeck.h"

namespace ravel {

enum class DuelSide { Player, Opponent };
constexpr DuelSide otherThan(DuelSide side) {
    return side == DuelSide::Player ? DuelSide::Opponent : DuelSide::Player;
}

/// Column and row, from 0.
struct DuelCell {
    int x = 0, y = 0;
    friend bool operator==(DuelCell, DuelCell) = default;
};

class DuelRules {
public:
    static constexpr int WIDTH = 3;
    static constexpr int CELLS = WIDTH * WIDTH;

    /// Lays a card on a free cell. Returns the neighbours that it takes: the other side's cards
    /// whose touching edge isn't higher. These don't take any cards themselves.
    std::vector<DuelCell> makeStep(DuelSide side, const DuelValues& values, DuelCell cell);
    int getPlaceLeft() const;
    bool isFree(DuelCell cell) const { return !cards_[indexOf(cell)]; }
    int score(DuelSide side) const { return scores_[static_cast<std::size_t>(side)]; }

    static std::size_t indexOf(DuelCell cell) {
        return static_cast<std::size_t>(cell.y * WIDTH + cell.x);
    }

private:
    struct Laid {
        DuelSide side;
        DuelValues values;
    };
    std::array<std::optional<Laid>, CELLS> cards_;
    std::array<int, 2> scores_{DuelDeck::SIZE, DuelDeck::SIZE};
};

}  // namespace ravel
