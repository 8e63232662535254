/*
 * Finds the records of side places, prepares their battles, changes their waits and pays chests
 * for streaks. `fillBalance` needs a plan whose field is already there; `prepareSideBattle` then
 * stores the finished plan in `game.nextBattle`. The two wait functions move the same `time` of
 * the record, but just `shortenWait` asks for a save itself.
 */
#include "model/map/SideBattles.h"

#include "model/Costs.h"
#include "model/Game.h"
#include "model/levels/FindBestUnits.h"
#include "model/map/LevelBattle.h"
#include "model/map/LevelsManager.h"
#include "model/map/NodeData.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

NodeRecord& findRecord(LevelsManager& levels, const NodeData& place) {
    NodeRecord* record = levels.getLevelData(place.name);
    if (!record) throw std::logic_error(place.name + " is not open");
    return *record;
}

}  // namespace

NodeRecord& recordOf(Game& game, const NodeData& place) { return findRecord(game.levels, place); }

const NodeRecord& recordOf(const Game& game, const NodeData& place) {
    return findRecord(game.levels, place);
}

void fillBalance(Game& game, BattlePlan& plan, WaveSet set, const Toughness& toughness) {
    // `set` is a copy, so the extra hps don't change the caller's wave set.
    set.SurvivalStartHps += toughness.moreHps;
    const FindBestUnits::Options options{.lines = static_cast<int>(plan.field.roads.size()),
                                         .waves = toughness.waves,
                                         .isStaggered = false};
    WaveTable waves = FindBestUnits::getLevelEnemys(set, options, game.random);
    plan.balance = {.startMoney = toughness.startMoney,
                    .monstersTotal = toughness.lives,
                    .enemys = FindBestUnits::removeStartPauses(std::move(waves))};
}

void prepareSideBattle(Game& game, const NodeData& place, BattlePlan plan) {
    plan.node = place.name;
    game.data.level = plan.level;
    game.levels.setLastPlayed(place.name);
    // The plan is moved away here, so its level has to be read before this.
    game.nextBattle = std::make_shared<BattlePlan>(withFreshSeed(game, std::move(plan)));
}

void endWait(Game& game, const NodeData& place) {
    recordOf(game, place).time = game.data.getTime();
}

void shortenWait(Game& game, const NodeData& place, bool isLastFilm, Seconds pause) {
    Seconds& end = recordOf(game, place).time;
    const Seconds now = game.data.getTime();
    const Seconds skipped = MINUTE * game.costs.ADS_SKIP_TIME;
    // Not earlier than now, since a time of 0 means that the place is open.
    end = std::max(end - skipped, now);
    const bool isStillWaiting = end > now;
    // The pause is for the next ad, so it isn't needed if this ad has ended the wait. With 50
    // minutes left and 30 skipped, 20 remain and the pause starts; with 20 left, the wait ends
    // now.
    if (isLastFilm && isStillWaiting) game.timers.start(place.name, pause);
    game.saves.save();
}

// The map is sorted by number of wins, so its last key is the highest.
int longestStreak(const Combo& combo) { return combo.empty() ? 0 : combo.rbegin()->first; }

std::vector<CardRecord> payStreak(Game& game, const Combo& combo, int winCount) {
    // The number must match exactly: with chests for 3 and 5 wins, a fourth win pays nothing.
    const auto chest = combo.find(winCount);
    if (chest == combo.end()) return {};
    return payReward(game, drawChest(game, chest->second)).cards;
}

}  // namespace ravel
