// Checks in every frame what the player owns. All changes of one frame together are a transaction,
// such as "gems -40 for a gain". It names the exact price but not the gain, because prizes are
// random.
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
    /// Call this when the game has started and loaded its save. Reports a fault if the player has
    /// fewer gems, cards or other possessions than before the restart.
    void checkFigures(Game& game);
    /// Call this before the game is closed or killed. The restarted game must then load the present
    /// data. If `mayLoseChanges` is true, it may also load the data of the last `rememberSave`, or
    /// of any `addPossibleSave` since then.
    void expectSave(Game& game, bool mayLoseChanges);
    /// Remembers the present data, because the game may still save it before it is killed.
    void addPossibleSave(Game& game) { possibleSaves_.push_back(dataToKeep(game)); }
    /// Call this when the restarted game has loaded its save. Reports a fault if the loaded data
    /// isn't what `expectSave` allows.
    void checkLoadedSave(Game& game);
    /// Call this in every frame. Records a transaction if the player's possessions have changed.
    void update(Game& game);
    /// Makes the player's present possessions the new starting point. Changes since the last
    /// `update` are neither recorded as transactions nor reported as faults.
    void acceptChanges(Game& game);
    /// Calls `answer`, which tells the game the result of an ad or a purchase. Reports a fault if
    /// the player gets nothing for it. If `isNeedless` is true, he already has what he wanted, so
    /// it is a fault if he gets anything.
    void checkAnswer(Game& game, const Callback& answer, bool isNeedless);
    /// Remembers the saved data. Call this before each touch. If a touch costs something, but
    /// changes nothing else in the saved data, the player has paid for nothing.
    void rememberSave(Game& game);
    /// The saved data at the last `rememberSave` or `acceptChanges`. Gems, energy and data that
    /// changes by itself, such as timers, are left out.
    const std::string& otherDataAtTouch() const { return otherDataAtTouch_; }

    /// All transactions so far. Energy that has come back with time isn't recorded as one.
    const std::vector<std::string>& transactions() const { return transactions_; }
    const std::vector<std::string>& faults() const { return faults_; }

private:
    static constexpr std::array NAMES{"gems",   "energy", "cards",   "heroes",
                                      "levels", "stars",  "products"};
    using Figures = std::array<int, NAMES.size()>;

    static Figures figuresOf(const Game& game);
    static std::string otherDataOf(Game& game);
    /// The saved data that must survive the end of the game. Energy and the score are left out,
    /// because they keep changing during a battle.
    static std::string dataToKeep(Game& game);
    void addTransaction(const Figures& now, Game& game);

    std::optional<Figures> figures_;
    std::string otherDataAtTouch_;
    std::string saveAtTouch_;  // `dataToKeep` at the last `rememberSave`
    std::vector<std::string> possibleSaves_;
    std::vector<std::string> expectedSaves_;  // the restarted game must load one of these
    std::vector<std::string> transactions_, faults_;
};

}  // namespace ravel::interrupter
