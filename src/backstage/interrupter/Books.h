// The books on what the player owns. They look at it in every frame, and call what one frame has
// given and taken a deed: "gems -40 for a gain". What he pays is told exactly, what he gets isn't,
// since prizes are drawn. Energy counts as spent when it is no longer at stake.
#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "engine/Handle.h"

namespace ravel {
class Game;
}

namespace ravel::interrupter {

class Books {
public:
    /// Call it once a program has loaded its save: each figure that is lower than at the end of the
    /// last program becomes a fault.
    void checkFigures(Game& game);
    /// The program is about to be killed. The next one has to find everything as it is now or, if
    /// that `mayMiss` something, as it was at `rememberSave` or at a `pass` since then.
    void expectSave(Game& game, bool mayMiss);
    /// The game may be saved as it is now.
    void addPossibleSave(Game& game) { possibleSaves_.push_back(dataToKeep(game)); }
    /// The next one has just loaded its save.
    void checkLoadedSave(Game& game);
    void update(Game& game);
    /// Takes what the player owns now as the new start: what has changed since the last look is
    /// neither a deed nor a fault.
    void acceptChanges(Game& game);
    /// A film has ended, or the store says that something is paid for. That has to bring something,
    /// unless it `isNeedless`: then nothing may change.
    void checkAnswer(Game& game, const Callback& answer, bool isNeedless);
    /// A touch is about to come. Whatever it costs has to change something in what is saved now.
    void rememberSave(Game& game);
    /// All that was saved when the last touch came, or at `settle`, but for the number of the save,
    /// gems, energy, waits, texts and notifications.
    const std::string& otherDataAtTouch() const { return otherDataAtTouch_; }

    /// Without energy that comes back by itself.
    const std::vector<std::string>& transactions() const { return transactions_; }
    const std::vector<std::string>& faults() const { return faults_; }

private:
    static constexpr std::array NAMES{"gems",   "energy", "cards",   "heroes",
                                      "levels", "stars",  "products"};
    using Figures = std::array<int, NAMES.size()>;

    static Figures figuresOf(const Game& game);
    static std::string otherDataOf(Game& game);
    /// What has to outlast the program: gems and waits too, but neither energy nor the score, which
    /// a battle changes until it is over.
    static std::string dataToKeep(Game& game);
    void addTransaction(const Figures& now, Game& game);

    std::optional<Figures> figures_;
    std::string otherDataAtTouch_;
    std::string saveAtTouch_;  // `lastingOf` the game at `rememberSave`
    std::vector<std::string> possibleSaves_;
    std::vector<std::string> expectedSaves_;  // what the next program may find
    std::vector<std::string> transactions_, faults_;
};

}  // namespace ravel::interrupter
