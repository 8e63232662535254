// A card duel as the server reports it: both hands, the board and whose turn it is. Messages may
// arrive late, twice, in any order or broken. This class drops what is invalid, and returns the
// moves one by one in the right order.
#pragma once

#include "engine/Record.h"
#include "model/minigames/DuelRules.h"

namespace ravel {

class Game;

struct DuelCard {
    Card card;
    DuelValues values;
    bool isInHand = true;
};

struct DuelStep {
    DuelSide side;
    int card;  ///< its index in the hand
    DuelCell cell;
    struct Change {
        DuelCell cell;
        DuelSide owner;
    };
    std::vector<Change> changes;  ///< in the order in which they are shown
};

struct DuelTurn {
    int tries;  ///< how many moves were made, including this one
    DuelSide next;
    std::array<int, 2> scores;  ///< by DuelSide
    DuelStep step;
};

enum class DuelEnd { Won, Drawn, Lost };

class DuelMatch {
public:
    /// Returns nothing if the reply doesn't describe a valid match.
    static std::optional<DuelMatch> read(Game& game, const Record& reply);

    const std::string& challengeId() const { return challengeId_; }
    const std::string& nameOf(DuelSide side) const { return players_[indexOf(side)].name; }
    const std::vector<DuelCard>& hand(DuelSide side) const { return players_[indexOf(side)].hand; }
    bool isFree(DuelCell cell) const { return !board_[DuelRules::indexOf(cell)]; }

    /// True if the player may lay a card. After his move, he has to wait for the server.
    bool isMyTurn() const { return isMyTurn_; }
    /// Lays one of the player's cards. Returns false and changes nothing if that isn't allowed.
    bool makeStep(int card, DuelCell cell);
    /// If only one card and one cell are left, there is nothing to choose: returns the player's
    /// move.
    std::optional<DuelStep> lastStep() const;

    /// How many moves `takeTurn` has returned.
    int tries() const { return movesMade_; }

    void hearTurn(const Record& message);
    /// Only the first end counts. Its message may contain the last move.
    void hearEnd(DuelEnd end, const Record& message);

    /// Returns the next move to show, if the server has sent it, and makes that move on the board.
    std::optional<DuelTurn> takeTurn();
    /// Call this when the move has been shown. From now on it is the next player's turn.
    void endTurn(const DuelTurn& turn);
    /// The result, if the duel has ended. Moves that `takeTurn` still returns must be shown first.
    const std::optional<DuelEnd>& end() const { return end_; }

private:
    struct Player {
        std::string id;
        std::string name{};
        std::vector<DuelCard> hand{};
    };
    struct Laid {
        DuelSide side;
        int card;
        friend bool operator==(Laid, Laid) = default;
    };

    static std::size_t indexOf(DuelSide side) { return static_cast<std::size_t>(side); }
    DuelSide sideOf(const Record& id) const;
    std::optional<DuelTurn> readTurn(const Record& message) const;
    /// True if the card is in the hand and the cell is free, or if the card lies there already.
    bool isPossible(const DuelStep& step) const;
    void layCard(const DuelStep& step);

    std::string challengeId_;
    std::array<Player, 2> players_;
    std::array<std::optional<Laid>, DuelRules::CELLS> board_;
    std::map<int, DuelTurn> waitingTurns_;
    int movesMade_ = 0;
    bool isMyTurn_ = false;
    std::optional<DuelEnd> end_;
};

}  // namespace ravel
