// The levels of data/levels/rules.json and the wave sets that they name, read once and never
// changed: each battle starts from a plan of its own, which may differ from them.
#pragma once

#include <map>

#include "engine/Files.h"
#include "engine/Record.h"
#include "model/levels/BattleSetup.h"
#include "model/levels/WaveSet.h"

namespace ravel {

/// A mode already holds all that it takes from its base.
struct LevelDefinition {
    std::string field;  ///< empty: it has none of its own
    bool isFreeMap = false;
    bool isDecorated = true;
    LevelRules rules;

    /// None: coins, lives and waves come from the window that starts it.
    std::optional<int> startMoney;
    int monstersTotal = 0;
    /// Its waves are made from this set, or else read from `table`.
    std::optional<std::string> survivalLevelData;
    int waveCount = 0;
    bool startPauses = false;
    std::string table;
    int extra = 0;  ///< every so many-th enemy of a type in a wave brings one more; 0: none
};

/// Asking for a name that the data has not is a DataError.
class LevelDefinitions {
public:
    /// `seed` decides the generated waves, which stay the same for as long as this lives.
    LevelDefinitions(const Folders& folders, std::uint64_t seed);

    bool has(const std::string& level) const { return levels_.contains(level); }
    const LevelDefinition& getLevelData(const std::string& level) const;
    const std::map<std::string, LevelDefinition>& all() const { return levels_; }
    const WaveSet& waveSet(const std::string& name) const;
    const std::map<std::string, WaveSet>& waveSets() const { return sets_; }

    /// The level's field, rules and waves; cards and seed are the caller's to fill in. So is
    /// the balance of a level without money, which has one life and one empty wave until then.
    BattlePlan planOf(const std::string& level) const;
    /// The one of `levels` whose turn it is, with the waves that all its players meet.
    BattlePlan tournamentPlan(const std::vector<std::string>& levels, int tournament) const;
    /// The level `container` on the field and with the scripts of `drawn`, but under none of its
    /// other rules, and without its balance.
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
