/*
 * Turns the records of wave sets into checked `WaveSet` values. `wholeSet` first completes a
 * record by following its chain of `from` and adding the defaults, and only then does `readSet`
 * read it. A set therefore has to name only what differs from its base. Enemy lists are stored
 * apart and referred to by name, so several sets can share one.
 */
#include "model/levels/WaveSet.h"

#include "engine/Record.h"

namespace ravel {
namespace {

constexpr std::string_view DEFAULT_SET = "SurvivalLevelDefault";

std::vector<WaveSet::Enemy> readEnemies(const Record& list) {
    std::vector<WaveSet::Enemy> enemies;
    for (const Record& record : list.items()) {
        // The last `hps` is taken before the new entry is added. The first entry is compared with
        // 0, so it must be above 0; equal neighbours such as 10 and 10 fail too.
        const double hpsBefore = enemies.empty() ? 0 : enemies.back().hps;
        enemies.push_back({.type = record.get<int>("type"),
                           .hps = record.get<double>("hps"),
                           .dps = record.get<double>("dps")});
        if (enemies.back().hps <= hpsBefore) record.fail("hps must rise from entry to entry");
        record.expectNoMoreKeys();
    }
    return enemies;
}

/// Returns the record of a set, including everything that the set takes from other sets.
Record wholeSet(const Record& sets, const std::string& name) {
    Record whole = sets[name];
    // A chain that visits no set twice has fewer steps than there are sets. With two sets that
    // name each other, two steps pass and the third attempt fails, instead of looping forever.
    std::size_t stepsLeft = sets.members().size();
    while (const auto base = whole.maybe<std::string>("from")) {
        if (stepsLeft == 0) whole.fail("it is made from itself");
        --stepsLeft;
        // The old `from` has to go first, so that the base's own `from` can take its place and
        // lead to the next set.
        whole = whole.without("from").withDefaults(sets[*base]);
    }
    // The defaults come last, so they fill only what the whole chain has left open.
    return whole.withDefaults(sets[DEFAULT_SET]);
}

WaveSet readSet(const Record& record, const Record& lists) {
    WaveSet set{
        .SurvivalLastLevelPick = record.get<int>("SurvivalLastLevelPick"),
        .SurvivalStartHps = record.get<double>("SurvivalStartHps"),
        .SurvivalNextHpsCoeficient = record.get<double>("SurvivalNextHpsCoeficient"),
        .BossWave = record.get<int>("BossWave"),
        .bosesArray = record.get<std::vector<int>>("bosesArray"),
        .melleEnemys = readEnemies(lists[record.get<std::string>("melleEnemys")]),
        .distEnemys = record.get<std::vector<int>>("distEnemys"),
        .supports = record.get<std::vector<int>>("supports"),
        .flyEnemys = readEnemies(lists[record.get<std::string>("flyEnemys")]),
        .SurvivalManHpUp = record.get("SurvivalManHpUp", 0.0),
        .SurvivalLevelStartMoney = record.get("SurvivalLevelStartMoney", 0),
        .dayAddMoneyCount = record.get("dayAddMoneyCount", 0),
        .dayAddHpsCount = record.get("dayAddHpsCount", 0),
    };
    // These checks run on the completed record, so a value taken from a base or from the defaults
    // is checked like one of the set's own.
    if (set.SurvivalLastLevelPick < 1 || set.BossWave < 1) record.fail("waves count from 1");
    if (set.melleEnemys.size() < 2) record.fail("it needs two kinds of fighters");
    if (set.distEnemys.empty() || set.supports.empty() || set.flyEnemys.empty())
        record.fail("it needs shooters, supports and flyers");
    record.expectNoMoreKeys();
    return set;
}

}  // namespace

std::map<std::string, WaveSet> readWaveSets(const Record& file) {
    const Record lists = file["lists"];
    const Record records = file["sets"];
    file.expectNoMoreKeys();
    std::map<std::string, WaveSet> sets;
    for (const auto& [name, record] : records.members()) {
        // The default set is never read by itself, so it needn't be complete. A key missing there
        // matters only to sets that don't supply it.
        if (name != DEFAULT_SET) sets[name] = readSet(wholeSet(records, name), lists);
    }
    return sets;
}

}  // namespace ravel
