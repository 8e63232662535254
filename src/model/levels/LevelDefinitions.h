// The levels of data/levels/rules.json. Nobody writes into them: whoever starts a battle gets a
// setup of his own and changes that.
#pragma once

#include <map>

#include "engine/Files.h"
#include "engine/Record.h"
#include "model/levels/BattleSetup.h"

namespace ravel {

class LevelDefinitions {
public:
    explicit LevelDefinitions(const Folders& folders);

    bool has(const std::string& level) const { return levels_.contains(level); }
    /// With the level's field, rules and waves; cards and seed are the caller's to fill in.
    BattleSetup setupOf(const std::string& level) const;

private:
    const Folders& folders_;
    std::map<std::string, Record> levels_;
};

}  // namespace ravel
