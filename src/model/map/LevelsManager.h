// How far the player has come on the map: a record for every node that is open. It is part of the
// save.
#pragma once

#include <deque>
#include <string>

namespace ravel {

class LoadSave;

struct NodeRecord {
    std::string name;
    int progress = 0;  ///< stars, 0 to 3
    int mod = 0;       ///< harder modes won
};

/// The stars for a win with so many lives left.
int starsFor(int livesLeft, int livesAtStart);

class LevelsManager {
public:
    explicit LevelsManager(LoadSave& saves);

    /// Null while the node is not open. Records stay where they are when others are added.
    const NodeRecord* getLevel(const std::string& name) const;
    /// Opens the node if it isn't yet.
    NodeRecord& addLevel(const std::string& name);

    int getProgress(const std::string& name) const;
    bool isDone(const std::string& name) const { return getProgress(name) > 0; }

private:
    std::deque<NodeRecord> levels_;
};

}  // namespace ravel
