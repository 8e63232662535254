#include <unistd.h>

#include <filesystem>

#include "Bench.h"
#include "model/cards/CardDefinitions.h"
#include "model/cards/CardSave.h"
#include "model/heroes/HeroDefinitions.h"
#include "services/GameData.h"
#include "services/LoadSave.h"
#include "services/SaveValue.h"

namespace ravel {
namespace {

/// More than anybody will have: every card at every level, twice, and every hero in full dress.
void giveEverything(Game& game) {
    Json record;
    Json dress;
    for (const auto& [name, card] : game.cardDefinitions.all()) {
        record["knownCards"].push_back(name);
        for (int level = 1; level <= card->maxLevel; ++level) {
            record["cardsData"].push_back(
                {{"c", writeCard({name, card->cardType, level})}, {"n", 2}});
        }
        if (card->cardType != CardKind::Item) continue;
        dress[game.cardDefinitions.item(name).place] = writeCard({name, CardKind::Item, 1});
    }
    for (const std::string& hero : game.heroDefinitions.HERO_NAMES) {
        record["heroData"].push_back({{"name", hero}, {"level", 10}});
        record["heroCards"].push_back({{"name", hero}, {"cards", dress}});
    }
    record["levels"] = game.saves.getDataToSave()["levels"];
    for (int i = 1; i <= 150; ++i) {
        const std::string name = "level" + std::to_string(i);
        record["levels"][0]["levels"].push_back({{"name", name}, {"progress", 3}, {"mod", 2}});
        record["HelpShowerArray"].push_back(name);
        record["save"]["strings"].push_back(name);
        if (i % 3 == 0) record["save"]["timers"][name] = game.data.getTime() + DAY;
        if (i % 3 == 0) record["save"]["items"].push_back(name);
    }
    game.saves.loadThisData(std::move(record));
}

/// Budget: 2 ms of the game's thread, from the call to handing over the text.
void saveOfALateGame(benchmark::State& state) {
    Platform platform = benchPlatform();
    platform.folders.documents =
        std::filesystem::temp_directory_path() / ("ravelmoor-" + std::to_string(getpid()));
    Game game(platform);
    giveEverything(game);

    for ([[maybe_unused]] auto run : state) game.saves.save();
    state.counters["bytes"] =
        static_cast<double>(Saver::getString(game.saves.getDataToSave()).size());
    game.saves.flush();
    deleteFile(platform.folders.documents);
}
BENCHMARK(saveOfALateGame)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace ravel
