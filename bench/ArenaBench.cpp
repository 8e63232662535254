/*
 * Plays a battle of 200 waves in one go and reports the mean tick time and the resident memory of
 * its first and last fifty waves. The plan is altered before the engine is built from it, and the
 * listener that weakens new enemies is attached before the first wave starts. All quarters share
 * one game and one battle, so what one leaves behind is still there in the next.
 */
#include <chrono>
#include <fstream>

#include "Bench.h"
#include "battle/Waves.h"
#include "battle/towers/Tower.h"
#include "battle/units/GameUnit.h"
#include "model/levels/LevelDefinitions.h"
#include "services/events/BattleEvents.h"
#include "skills/Skills.h"

namespace ravel {
namespace {

constexpr int WAVES_PER_QUARTER = 50;

double memoryMegabytes() {
    std::ifstream status("/proc/self/statm");
    // The resident pages are the second number, so the first has to be read to get past it.
    double allPages = 0, pagesInMemory = 0;
    status >> allPages >> pagesInMemory;
    constexpr double PAGE_BYTES = 4096;
    return pagesInMemory * PAGE_BYTES / (1 << 20);
}

/// All waves are equal, and every enemy falls at the first blow. So if the last quarter of the
/// waves takes more time or memory than the first, something has accumulated.
void arenaOf200Waves(benchmark::State& state) {
    Game game(benchPlatform());
    skills::registerAll(game);
    BattleHost host;
    BattleSetup setup = game.levelDefinitions.planOf("survivalLevel1");
    setup.balance.monstersTotal = 1'000'000;
    // The wave at index 50 overwrites each wave, itself included, so the plan must hold at least
    // 51.
    for (Wave& wave : setup.balance.enemys) wave = setup.balance.enemys[WAVES_PER_QUARTER];
    GameEngine battle(game, game.stage, setup, host);
    Scope watching(game.scope);
    int units = 0;
    game.observer.addEventListener(watching, ENEMY_CREATED, [&](GameUnit& unit) {
        unit.hp = unit.maxHp = 1;
        ++units;
    });
    for (const auto& tower : battle.towerArray())
        tower->setLevel({game.cardDefinitions, {"Elf"}}, 1);
    battle.waves().startNextWave();

    std::map<int, double> tickTimes, memory;
    for ([[maybe_unused]] auto run : state) {
        for (int quarter = 1; quarter <= 4; ++quarter) {
            const auto start = std::chrono::steady_clock::now();
            const int before = battle.tickCount();
            while (!battle.result() && battle.waves().currentWave() <= quarter * WAVES_PER_QUARTER)
                game.frame();
            const std::chrono::duration<double, std::micro> time =
                std::chrono::steady_clock::now() - start;
            tickTimes[quarter] = time.count() / (battle.tickCount() - before);
            memory[quarter] = memoryMegabytes();
        }
    }
    state.counters["units"] = units;
    state.counters["firstTickUs"] = tickTimes[1];
    state.counters["lastTickUs"] = tickTimes[4];
    state.counters["firstMB"] = memory[1];
    state.counters["lastMB"] = memory[4];
}
// The battle is built outside the loop, so a second iteration would find wave 200 already past and
// run no frame.
BENCHMARK(arenaOf200Waves)->Unit(benchmark::kMillisecond)->Iterations(1);

}  // namespace
}  // namespace ravel
