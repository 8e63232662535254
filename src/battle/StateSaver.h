// Notes coins and towers at the start of each wave, so that a tester can take a battle up again
// there. "State.dat" keeps the latest snapshot of every level and wave. The battle's screen owns
// it.
#pragma once

#include <future>
#include <nlohmann/json_fwd.hpp>

#include "battle/GameEngine.h"

namespace ravel {

class StateSaver {
public:
    /// A battle whose setup `isResumed` gets its towers and coins at once.
    explicit StateSaver(GameEngine& battle);
    ~StateSaver();

    /// The waves of this level that have a snapshot, rising.
    std::vector<int> getSaveNumbers() const;
    /// Asks for this battle anew, from that wave on; nothing without a snapshot.
    void loadSave(int wave);
    /// A button for each snapshot, in columns from `place` on.
    void showMenu(Group& parent, Vec2 place);

private:
    const nlohmann::json& snapshot(int wave) const;
    void saveState(int wave);
    void finishWriting();
    void loadState(const nlohmann::json& state);
    void setNextBattle(std::optional<int> resumedWave);

    GameEngine& battle_;
    Scope scope_;
    std::string path_;  // empty: nothing is kept
    std::unique_ptr<nlohmann::json> states_;
    /// So that no wave waits for the disk. Reads `states_`, which stays as it is meanwhile.
    std::future<std::optional<std::string>> writing_;
};

}  // namespace ravel
