// The levels of data/levels/rules.json and their wave sets. They are read once and never changed.
// Each battle starts from a plan of its own, which may differ from its level.
#pragma once

#include <map>

#include "engine/Files.h"
#include "engine/Record.h"
#include "model/levels/BattleSetup.h"
#include "model/levels/WaveSet.h"

namespace ravel {

/// The definition of a harder mode is complete: it also contains what the mode takes from its base
/// level.
struct LevelDefinition {
    std::string field;  ///< empty if the level has no field of its own
    bool isFreeMap = false;
    bool isDecorated = true;
    LevelRules rules;

    /// If empty, the window that starts the level sets its coins, lives and waves.
    std::optional<int> startMoney;
    int monstersTotal = 0;
    /// The waves are generated from this set. If it is empty, they are read from `table`.
    std::optional<std::string> survivalLevelData;
    int waveCount = 0;
    bool startPauses = false;
    std::string table;
    int extra = 0;  ///< one enemy is added for every so many of the same type; 0: none
};

/// Looking up an unknown name throws a DataError.
class LevelDefinitions {
public:
    /// `seed` decides which random waves are generated. They stay the same as long as this object
    /// exists.
    LevelDefinitions(const Folders& folders, std::uint64_t seed);

    bool has(const std::string& level) const { return levels_.contains(level); }
    const LevelDefinition& getLevelData(const std::string& level) const;
    const std::map<std::string, LevelDefinition>& all() const { return levels_; }
    const WaveSet& waveSet(const std::string& name) const;
    const std::map<std::string, WaveSet>& waveSets() const { return sets_; }

    /// Returns the level's field, rules and waves. The caller adds the seed. If the level has no
    /// `startMoney`, the caller must also replace the balance, which has only one life and one
    /// empty wave.
    BattlePlan planOf(const std::string& level) const;
    /// Returns the plan for one of `levels`; they take turns from tournament to tournament.
    /// `tournament` is the tournament's number. All its players get the same waves.
    BattlePlan tournamentPlan(const std::vector<std::string>& levels, int tournament) const;
    /// Returns the plan for the level `container`, but with the field and the scripts of the level
    /// `drawn`. All other rules, the coins, lives and waves are those of `container`.
    BattlePlan eventPlan(const std::string& container, const std::string& drawn) const;

private:
    BattlePlan build(const std::string& name, const LevelDefinition& level,
                     std::uint64_t waveSeed) const;
    WaveTable wavesOf(const LevelDefinition& level, int roads, std::uint64_t seed) const;

    const Folders& folders_;
    std::uint64_t seed_;
    std::map<std::string, WaveSet> sets_;
    std::map<std::string, LevelDefinition> levels_;
};

}  // namespace ravel
