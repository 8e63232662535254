// A card duel as the server tells it: two hands, the board, whose turn it is. Messages may come
// late, twice, in any order or broken. This keeps what is sound, hands it on move by move in the
// right order, and drops the rest.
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
    int card;  ///< its place in the hand, from 0
    DuelCell cell;
    struct Change {
        DuelCell cell;
        DuelSide owner;
    };
    std::vector<Change> changes;  ///< in the order in which they are shown
};

struct DuelTurn {
    int tries;  ///< moves made so far, this one among them
    DuelSide next;
    std::array<int, 2> scores;  ///< of both sides
    DuelStep step;
};

enum class DuelEnd { Won, Drawn, Lost };

class DuelMatch {
public:
    /// None if the reply makes no match.
    static std::optional<DuelMatch> read(Game& game, const Record& reply);

    const std::string& challengeId() const { return challengeId_; }
    const std::string& nameOf(DuelSide side) const { return players_[indexOf(side)].name; }
    const std::vector<DuelCard>& hand(DuelSide side) const { return players_[indexOf(side)].hand; }
    bool isFree(DuelCell cell) const { return !board_[DuelRules::indexOf(cell)]; }

    /// May the player layCard a card? Not from his move until the server gives him the next one.
    bool isMyTurn() const { return isMyTurn_; }
    /// False, with nothing changed, if that can't be.
    bool makeStep(int card, DuelCell cell);
    /// With only one card and one cell left there is nothing to choose.
    std::optional<DuelStep> lastStep() const;

    /// How many moves the server has told of and `takeTurn` has handed out.
    int tries() const { return movesMade_; }

    void hearTurn(const Record& message);
    /// The first end counts. Its message may bring the last move.
    void hearEnd(DuelEnd end, const Record& message);

    /// The next move to show, if it has come. From then on it counts as made.
    std::optional<DuelTurn> takeTurn();
    /// It has been shown: whose turn it is counts from now on.
    void endTurn(const DuelTurn& turn);
    /// Once no more moves come.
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
