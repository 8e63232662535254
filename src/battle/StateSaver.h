// For testers: saves coins and towers at the start of each wave, so that a battle can be continued
// from there. The file "State.dat" has the latest snapshot for each wave of each level. Owned by
// the battle's screen.
#pragma once

#include <future>
#include <nlohmann/json_fwd.hpp>

#include "battle/GameEngine.h"

namespace ravel {

class StateSaver {
public:
    /// If the battle's setup `isResumed`, its towers and coins are restored at once.
    explicit StateSaver(GameEngine& battle);
    ~StateSaver();

    /// Returns the waves of this level that have a snapshot, in ascending order.
    std::vector<int> getSaveNumbers() const;
    /// Restarts this battle from the given wave. Does nothing if there is no snapshot.
    void loadSave(int wave);
    /// Adds a button for each snapshot, in columns that start at `place`.
    void showMenu(Group& parent, Vec2 place);

private:
    const nlohmann::json& snapshot(int wave) const;
    void saveState(int wave);
    void finishWriting();
    void loadState(const nlohmann::json& state);
    void setNextBattle(std::optional<int> resumedWave);

    GameEngine& battle_;
    Scope scope_;
    std::string path_;  // if empty, nothing is saved
    std::unique_ptr<nlohmann::json> states_;
    /// Writes the file in the background, so that no wave has to wait for the disk. `states_` must
    /// not change meanwhile.
    std::future<std::optional<std::string>> writing_;
};

}  // namespace ravel
