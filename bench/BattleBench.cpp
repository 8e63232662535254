/*
 * Measures the rules of a battle at three scales: single ticks of a crowded field, one path
 * search, and whole battles from the first wave to the result. The two tick benchmarks place 150
 * pairs of fighters with enormous health, let the battle run for a while untimed, and then share
 * one measuring loop. Each benchmark that fights builds its Game and host before the engine, which
 * holds on to them and is therefore destroyed first.
 */
#include "Bench.h"
#include "battle/Waves.h"
#include "battle/towers/Tower.h"
#include "battle/units/GameUnit.h"
#include "model/cards/CardDefinitions.h"
#include "model/levels/LevelDefinitions.h"
#include "services/constants/BattleRules.h"
#include "skills/Skills.h"

namespace ravel {

void addFighters(GameEngine& battle, int pairs) {
    constexpr int ORC = 41, ORC_WHO_SHOOTS = 44, KNIGHT = 100;
    constexpr int SHOOTERS[]{140, 150, 160, 180, 190};
    const Path road = battle.way.getWay(1);
    for (int i = 0; i < pairs; ++i) {
        // Pair 0 stands at point 20 and pair 99 at point 119; pair 100 starts again at point 20.
        // With 150 pairs, points 20 to 69 are used twice, and the random offset spreads those
        // pairs across the road.
        const int point = 20 + i % 100;
        const Vec2 place = road.point(point) + Vec2{0, battle.random.offset(-20, 20)};
        const bool isShooting = i % 4 == 0;
        GameUnit* orc = battle.createMan({.type = isShooting ? ORC_WHO_SHOOTS : ORC,
                                          .position = place,
                                          .way = road,
                                          .currentPoint = point});
        // Pairs 0, 4, 8, 12 and 16 get the five shooter types in turn, and pair 20 begins again
        // with 140, since 20 / 4 % 5 is 0.
        GameUnit* soldier = battle.createMan({.type = isShooting ? SHOOTERS[i / 4 % 5] : KNIGHT,
                                              .team = TEAM_PLAYER,
                                              .position = place + Vec2{40, 0}});
        orc->hp = orc->maxHp = soldier->hp = soldier->maxHp = 1e9;
        orc->lifeCount = 0;
        if (isShooting) orc->speed.setBase(0);  // otherwise he would soon leave the field
    }
}

namespace {

// Counts what this thread allocates during the timed frames; work done by other threads doesn't
// show. The counter is divided by the iterations, so 200,000 allocations in 2000 frames appear as
// 100.
void measureTicks(benchmark::State& state, GameEngine& battle) {
    const std::size_t before = allocationCount();
    for ([[maybe_unused]] auto run : state) battle.game.frame();
    state.counters["allocations"] = {static_cast<double>(allocationCount() - before),
                                     benchmark::Counter::kAvgIterations};
    state.counters["units"] = static_cast<double>(battle.manArray().size());
}

/// A quarter of the fighters on each side shoots. Budget for a tick: 0.1 ms and 100 allocations.
void tickOf300Fighters(benchmark::State& state) {
    Game game(benchPlatform());
    BattleHost host;
    GameEngine battle(game, game.stage, game.levelDefinitions.planOf("level1"), host);
    addFighters(battle, 150);
    // These frames run before the timed loop, so the start of the fight doesn't distort the
    // average.
    for (int i = 0; i < 100; ++i) game.frame();
    measureTicks(state, battle);
}
BENCHMARK(tickOf300Fighters)->Unit(benchmark::kMillisecond)->Iterations(2000);

/// The best units of every tower line fight the strongest enemies of every kind, with all their
/// skills. Budget for a tick: 0.3 ms and 200 allocations.
void tickOf300Veterans(benchmark::State& state) {
    constexpr int ENEMIES[]{43, 46, 48, 62, 63, 84, 85, 97, 98, 503, 505};
    Game game(benchPlatform());
    skills::registerAll(game);
    BattleHost host;
    GameEngine battle(game, game.stage, game.levelDefinitions.planOf("level1"), host);
    // This list must not stay empty, because its size is the divisor when the defenders are dealt
    // out below.
    std::vector<int> defenders;
    for (const auto& [name, card] : game.cardDefinitions.all()) {
        if (card->cardType == CardKind::Defender)
            defenders.push_back(game.cardDefinitions.defender(name).unitsArray.back());
    }
    const Path road = battle.way.getWay(1);
    for (std::size_t i = 0; i < 150; ++i) {
        const int point = 20 + static_cast<int>(i) % 100;
        // The eleven types take turns, so among 150 enemies the first seven types appear 14 times
        // and the other four 13 times.
        GameUnit* enemy = battle.createMan({.type = ENEMIES[i % std::size(ENEMIES)],
                                            .position = road.point(point),
                                            .way = road,
                                            .currentPoint = point});
        GameUnit* defender = battle.createMan({.type = defenders[i % defenders.size()],
                                               .team = TEAM_PLAYER,
                                               .position = road.point(point) + Vec2{40, 0}});
        enemy->hp = enemy->maxHp = defender->hp = defender->maxHp = 1e9;
        enemy->lifeCount = 0;
        // Every enemy stands still here, not just the shooters as in addFighters, so the crowd
        // keeps its density through 3000 frames.
        enemy->speed.setBase(0);
    }
    // By then all skills have loaded their pictures. In a real battle these are preloaded.
    for (int i = 0; i < 1000; ++i) game.frame();
    measureTicks(state, battle);
}
BENCHMARK(tickOf300Veterans)->Unit(benchmark::kMillisecond)->Iterations(2000);

/// Searches on open ground, where most cells have to be examined. Budget: 0.02 ms.
void pathSearchOf15Cells(benchmark::State& state) {
    // Start and goal lie 15 cells apart on both axes: 49 - 34 and 35 - 20. The finder is built
    // once, so only the search itself is timed.
    PathFinder finder({});
    for ([[maybe_unused]] auto run : state)
        benchmark::DoNotOptimize(finder.findWay({49, 35}, {34, 20}));
}
BENCHMARK(pathSearchOf15Cells)->Unit(benchmark::kMicrosecond);

/// Budget: 200 times real time.
void wholeBattle(benchmark::State& state) {
    Game game(benchPlatform());
    BattleHost host;
    double seconds = 0;
    for ([[maybe_unused]] auto run : state) {
        // Each iteration needs a fresh battle, as a finished one keeps its result. The old engine
        // is gone before the next one is built on the same stage.
        GameEngine battle(game, game.stage, game.levelDefinitions.planOf("level1"), host);
        for (const auto& tower : battle.towerArray())
            tower->setLevel({game.cardDefinitions, {"Knight"}}, 1);
        battle.waves().startNextWave();
        while (!battle.result()) game.frame();
        seconds += static_cast<double>(battle.tickCount()) / FRAMES_PER_SECOND;
    }
    // The rate divides the seconds played by the time measured: 600 seconds of battle computed in
    // 3 seconds give 200.
    state.counters["timesRealTime"] = {seconds, benchmark::Counter::kIsRate};
}
BENCHMARK(wholeBattle)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace ravel
