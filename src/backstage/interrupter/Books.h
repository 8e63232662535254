// Checks in every frame what the player owns. The changes of one frame are a transaction: "gems -40
// for a gain". It names the exact price, but not the gain, since prizes are random.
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
    /// Call this once a program has loaded its save. Reports a fault for each figure that is lower
    /// than at the end of the last program.
    void checkFigures(Game& game);
    /// Call this before the program is killed. The next program must load the present data. If it
    /// `mayMiss` something, it may also load the data of the last `rememberSave`, or of an
    /// `addPossibleSave` since then.
    void expectSave(Game& game, bool mayMiss);
    /// The program may save the present data before it is killed.
    void addPossibleSave(Game& game) { possibleSaves_.push_back(dataToKeep(game)); }
    /// Call this when the next program has loaded its save.
    void checkLoadedSave(Game& game);
    /// Call this in every frame: records a transaction if the figures have changed.
    void update(Game& game);
    /// Takes the player's present possessions as the new start; changes since the last `update` are
    /// neither transactions nor faults.
    void acceptChanges(Game& game);
    /// Gives the game the `answer` of an ad or the store. It has to bring the player something; if
    /// it `isNeedless`, nothing may change.
    void checkAnswer(Game& game, const Callback& answer, bool isNeedless);
    /// Call this before each touch. If the touch costs something, it must also change other saved
    /// data.
    void rememberSave(Game& game);
    /// The saved data at the last touch or `acceptChanges`, without gems, energy, waits, texts,
    /// notifications and the save's number.
    const std::string& otherDataAtTouch() const { return otherDataAtTouch_; }

    /// All changes so far, except energy that has come back by itself.
    const std::vector<std::string>& transactions() const { return transactions_; }
    const std::vector<std::string>& faults() const { return faults_; }

private:
    static constexpr std::array NAMES{"gems",   "energy", "cards",   "heroes",
                                      "levels", "stars",  "products"};
    using Figures = std::array<int, NAMES.size()>;

    static Figures figuresOf(const Game& game);
    static std::string otherDataOf(Game& game);
    /// The saved data that must survive the end of the program. Energy and the score are left out,
    /// since a battle changes them until it is over.
    static std::string dataToKeep(Game& game);
    void addTransaction(const Figures& now, Game& game);

    std::optional<Figures> figures_;
    std::string otherDataAtTouch_;
    std::string saveAtTouch_;  // `dataToKeep` at the last `rememberSave`
    std::vector<std::string> possibleSaves_;
    std::vector<std::string> expectedSaves_;  // one of these must be loaded next
    std::vector<std::string> transactions_, faults_;
};

}  // namespace ravel::interrupter
