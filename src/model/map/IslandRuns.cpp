/*
 * Takes an island from one stage to the next and works out the rest between them. The island's
 * record holds the state: `progress` counts the stages won, `winCount` the wins in a row, and
 * `time` is the end of the rest. `prepareIsland` derives the next battle from `progress`, and
 * `winIsland` moves all three values on before it pays. The price for skipping is computed from
 * the wait that is left.
 */
#include "model/map/IslandRuns.h"

#include "model/Costs.h"
#include "model/Game.h"
#include "model/levels/LevelDefinitions.h"
#include "model/map/LevelsManager.h"
#include "model/map/NodeData.h"
#include "services/analytics/DataSender.h"
#include "services/events/ResultEvents.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

constexpr Seconds FILM_PAUSE = HOUR;

// The division drops the remainder, so stages 1 to 9 give the basic rest, stage 10 gives it twice
// and stage 25 three times.
Seconds restAfter(const node::Island& settings, int stage) {
    const int tensOfStages = stage / 10;
    return settings.TIME * settings.ten * (tensOfStages + 1);
}

/// Adds the boss to the last wave, as the last enemy on the first road.
void addBoss(WaveTable& waves, int type) {
    // There must be at least one wave, and it must have at least one road.
    WaveLine& firstRoad = waves.back().front();
    // A road whose only entry is {0, 0} has no enemies. This entry is removed so that the boss
    // doesn't stand behind it.
    const bool hasNobody = firstRoad == WaveLine{{0, 0}};
    if (hasNobody) firstRoad.clear();
    firstRoad.push_back({type, 1});
}

}  // namespace

bool isIslandWon(const Game& game, const NodeData& island) {
    return recordOf(game, island).progress >= std::ssize(island.win);
}

Seconds islandWait(Game& game, const NodeData& island) {
    NodeRecord& record = recordOf(game, island);
    // The second argument is the full rest for the current progress, the same length that
    // `winIsland` added to the clock.
    return game.timers.waitLeft(record.time, restAfter(island.as<node::Island>(), record.progress));
}

int islandStreak(const Game& game, const NodeData& island) {
    const int longest = longestStreak(island.as<node::Island>().combo);
    const int wins = recordOf(game, island).winCount;
    // With a longest streak of 5, a stored count of 5 gives 0, and the next win stores 1. Without
    // chests the count just grows; the check also prevents a division by 0.
    return longest > 0 ? wins % longest : wins;
}

void prepareIsland(Game& game, const NodeData& island) {
    const auto& settings = island.as<node::Island>();
    const int won = recordOf(game, island).progress;
    BattlePlan plan = game.levelDefinitions.planOf(nextOf(settings.levelsArray, won));
    const WaveSet& set = game.levelDefinitions.waveSet(settings.survivalData);
    // `won` is also the index of the next stage, counted from 0. After 25 wins there are 3 + 2 = 5
    // waves; from 70 wins on there are 10.
    fillBalance(game, plan, set,
                {.startMoney = set.SurvivalLevelStartMoney + won * set.dayAddMoneyCount,
                 .waves = std::min(3 + won / 10, 10),
                 .moreHps = won * set.dayAddHpsCount});
    const bool isLastStage = won == std::ssize(island.win) - 1;
    if (settings.BOSS && isLastStage) addBoss(plan.balance.enemys, *settings.BOSS);
    prepareSideBattle(game, island, std::move(plan));
}

// ---- waiting

int islandSkipPrice(Game& game, const NodeData& island) {
    const int price = getCrystalsByTime(game.costs, islandWait(game, island));
    // The price is at least 1 gem, even when no wait is left. 5 gems with a `coef` of 0.5 make
    // 2.5, which becomes 3.
    return std::max(1, roundHalfUp(price * island.as<node::Island>().coef));
}

void shortenIslandWait(Game& game, const NodeData& island, bool isLastFilm) {
    shortenWait(game, island, isLastFilm, FILM_PAUSE);
}

Seconds islandFilmPause(Game& game, const NodeData& island) {
    return game.timers.get(island.name, FILM_PAUSE);
}

// ---- out of the battle

SideWin winIsland(Game& game, const NodeData& island) {
    const auto& settings = island.as<node::Island>();
    const SaveScope oneSave(game.saves);
    NodeRecord& record = recordOf(game, island);
    // Without this check, a win after the last stage would read past the end of `island.win`
    // below.
    if (isIslandWon(game, island)) return {};
    ++record.progress;
    const int stage = record.progress;
    record.winCount = islandStreak(game, island) + 1;
    // The stage just won decides the rest, so the tenth win already brings the longer one.
    record.time = game.data.getTime() + restAfter(settings, stage);

    const Prizes& prizes = island.win[stage - 1];
    SideWin win{.stars = 1, .reward = payReward(game, drawPrizes(game, prizes), 1)};
    win.chest = payStreak(game, settings.combo, record.winCount);
    game.analytics.send(DataSender::PUDGE_WIN, {{"progress", stage}});
    game.observer.dispatchEvent(WIN_PUDGE, {stage});
    return win;
}

}  // namespace ravel
