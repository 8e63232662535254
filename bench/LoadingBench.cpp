#include <chrono>
#include <fstream>
#include <thread>

#include "Bench.h"
#include "app/MenuManager.h"
#include "backend/Display.h"
#include "battle/Waves.h"
#include "battle/units/GameUnit.h"
#include "engine/DrawList.h"
#include "model/cards/CardDefinitions.h"
#include "model/levels/LevelDefinitions.h"
#include "model/levels/Loadout.h"
#include "screens/map/MapMenu.h"
#include "skills/Skills.h"

namespace ravel {
namespace {

constexpr double MB = 1 << 20;

/// Returns a battle with more in it than any real one: every tower line, every hero and every kind
/// of enemy that walks.
BattleSetup fullestSetup(Game& game) {
    BattleSetup setup = setupFor(game, game.levelDefinitions.planOf("level2"));
    setup.towerCards.clear();
    for (const char* line : {"Knight", "Ninja", "DarkElf", "Elf", "FatMan", "Naruto", "ForestMage",
                             "Healer", "Shaman", "Panda"}) {
        setup.towerCards.push_back({line});
    }
    WaveLine allWalkers;
    for (const auto& [type, unit] : game.roster.all()) {
        if (std::ranges::count(unit.statesArray, "MoveLineState") > 0)
            allWalkers.push_back({type, 3});
    }
    setup.balance = {.monstersTotal = 1'000'000, .enemys = {{allWalkers}}};
    setup.rules.generateTime = 1;
    return setup;
}

double millisecondsOfOtherThreads() {
    const auto read = [](clockid_t clock) {
        timespec time{};
        clock_gettime(clock, &time);
        return 1e3 * static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e6;
    };
    return read(CLOCK_PROCESS_CPUTIME_ID) - read(CLOCK_THREAD_CPUTIME_ID);
}

/// Loads a scene at the usual frame rate. Budget: 1 s until its first picture. "CPU" is the time of
/// the game's thread, uploads included; "othersMs" is the time of all other threads.
template <class Prepare>
void measureLoading(benchmark::State& state, Prepare prepare) {
    Display display(1366, 768, true);
    Platform platform = benchPlatform();
    platform.textures = &display.textures();
    Game game(platform);
    const std::function<void()> change = prepare(game);
    DrawList list(display.textures());
    // The game does this while it shows the logo; the textures get their memory then.
    MenuManager::keepSheets(game);
    game.pictures.waitUntilReady();
    for ([[maybe_unused]] auto run : state) {
        const double before = millisecondsOfOtherThreads();
        game.pictures.changeScene(game.stage, change);
        for (auto due = std::chrono::steady_clock::now(); !game.pictures.isReady();) {
            std::this_thread::sleep_until(due);
            due += std::chrono::milliseconds(1000 / FRAMES_PER_SECOND);
            game.pictures.update();
        }
        game.stage.render(list, {});
        state.counters["othersMs"] = millisecondsOfOtherThreads() - before;
    }
    state.counters["textureMB"] = static_cast<double>(game.pictures.textureBytes()) / MB;
}

void loadingOfTheFullestBattle(benchmark::State& state) {
    BattleHost host;
    measureLoading(state, [&host](Game& game) {
        return [&, setup = fullestSetup(game), battle = std::make_shared<Ref<GameEngine>>()] {
            *battle = std::make_shared<GameEngine>(game, game.stage, setup, host);
        };
    });
}
BENCHMARK(loadingOfTheFullestBattle)->Unit(benchmark::kMillisecond)->Iterations(1)->Repetitions(3);

void loadingOfTheMap(benchmark::State& state) {
    measureLoading(state, [](Game& game) {
        openAllPlaces(game);
        return [&game, map = std::make_shared<Ref<MapMenu>>()] {
            *map = std::make_shared<MapMenu>(game, game.stage);
        };
    });
}
BENCHMARK(loadingOfTheMap)->Unit(benchmark::kMillisecond)->Iterations(1)->Repetitions(3);

/// Returns a value of /proc/self/status in megabytes.
double memory(std::string_view key) {
    std::ifstream status("/proc/self/status");
    for (std::string line; std::getline(status, line);) {
        if (line.starts_with(key)) return std::stod(line.substr(key.size())) / 1024;
    }
    return 0;
}

/// Budget: 450 MB at the peak, with driver and textures but without sound. Run this benchmark
/// alone, since it measures the whole process.
void memoryOfTheFullestBattle(benchmark::State& state) {
    Display display(1366, 768, true);
    for ([[maybe_unused]] auto run : state) {
        Platform platform = benchPlatform();
        platform.textures = &display.textures();
        Game game(platform);
        skills::registerAll(game);
        BattleHost host;
        std::optional<GameEngine> battle;
        game.pictures.changeScene(
            game.stage, [&] { battle.emplace(game, game.stage, fullestSetup(game), host); });
        game.pictures.waitUntilReady();
        battle->waves().startNextWave();
        for (int frame = 0; frame < 400; ++frame) {
            game.frame();
            display.show(game.stage);
        }
        state.counters["units"] = static_cast<double>(battle->manArray().size());
        state.counters["playingMB"] = memory("VmRSS:");
        state.counters["textureMB"] = static_cast<double>(game.pictures.textureBytes()) / MB;
    }
    state.counters["peakMB"] = memory("VmHWM:");
}
BENCHMARK(memoryOfTheFullestBattle)->Unit(benchmark::kMillisecond)->Iterations(1);

}  // namespace
}  // namespace ravel
