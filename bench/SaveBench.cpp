/*
 * Measures what saving costs the game's thread when the record is very large, and what the regular
 * search for changes costs. A helper builds the game in a temporary folder, loads a record with
 * all cards and heroes, then opens the places and fills their lists, and passes the save object to
 * the measurement. Loading has to come first, because the places are filled with a card that the
 * player owns.
 */
#include <unistd.h>

#include <filesystem>

#include "Bench.h"
#include "model/cards/CardDefinitions.h"
#include "model/cards/CardManager.h"
#include "model/cards/CardSave.h"
#include "model/heroes/HeroDefinitions.h"
#include "model/map/LevelsManager.h"
#include "model/map/MapDefinitions.h"
#include "model/quests/TasksManager.h"
#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

/// Gives the player more than anybody can have: every card twice at every level, and every hero
/// with all his equipment.
void giveEverything(Game& game) {
    Json record;
    Json equipment;
    for (const auto& [name, card] : game.cardDefinitions.all()) {
        record["knownCards"].push_back(name);
        for (int level = 1; level <= card->maxLevel; ++level) {
            record["cardsData"].push_back(
                {{"c", writeCard({name, card->cardType, level})}, {"n", 2}});
        }
        if (card->cardType != CardKind::Item) continue;
        // The place is the key, so a later item for the same place replaces the earlier one and
        // each place ends up with one item. Every hero then gets this same set.
        equipment[game.cardDefinitions.item(name).place] = writeCard({name, CardKind::Item, 1});
    }
    for (const std::string& hero : game.heroDefinitions.HERO_NAMES) {
        record["heroData"].push_back({{"name", hero}, {"level", 10}});
        record["heroCards"].push_back({{"name", hero}, {"cards", equipment}});
    }
    for (int i = 1; i <= 150; ++i) {
        const std::string name = "level" + std::to_string(i);
        record["HelpShowerArray"].push_back(name);
        record["save"]["strings"].push_back(name);
        // Every third name also gets a timer and an item, which makes 50 of each. The timers end a
        // DAY ahead, so they are still pending when the record is loaded.
        if (i % 3 == 0) record["save"]["timers"][name] = game.data.getTime() + DAY;
        if (i % 3 == 0) record["save"]["items"].push_back(name);
    }
    game.saves.loadThisData(std::move(record));
}

/// Opens every place and fills the longest lists of its record. Offers or ends every quest that the
/// game can offer.
void playEverything(Game& game) {
    // Needs at least one card in the player's collection, which giveEverything provides.
    const Card card = game.cards.cards().front();
    for (const NodeData& place : game.levels.definitions.all()) {
        NodeRecord& record = *game.levels.addLevel(place.name);
        // The progress follows from the place's own list: three entries in win give a progress of
        // 3.
        record.progress = static_cast<int>(place.win.size());
        record.mod = 2;
        record.time = game.data.getTime();
        record.card = card;
        record.wonCards.assign(5, card);
        record.boughtCards.assign(50, card.name);
        record.levels.assign(5, {1, "newLand1"});
        for (int day = 1; day <= 6; ++day) record.dayCards[day] = card.name;
    }
    game.tasks.addDefaultTasks();
    for (const TaskDefinition& quest : game.tasks.definitions.autoUnlock) {
        if (quest.isEnded) {
            game.tasks.removeTask(quest.name);
        } else {
            game.tasks.addTask(quest.name);
        }
    }
}

void withALateGame(const std::function<void(LoadSave&)>& measure) {
    Platform platform = benchPlatform();
    // The process number keeps benchmarks that run at the same time out of each other's folder.
    platform.folders.documents =
        std::filesystem::temp_directory_path() / ("ravelmoor-" + std::to_string(getpid()));
    Game game(platform);
    giveEverything(game);
    playEverything(game);
    measure(game.saves);
    // Another thread takes over the text of a save, so pending work has to be finished before the
    // folder is deleted.
    game.saves.flush();
    deleteFile(platform.folders.documents);
}

/// Budget: 2 ms of the game's thread, until another thread gets the text.
void saveOfALateGame(benchmark::State& state) {
    withALateGame([&state](LoadSave& saves) {
        for ([[maybe_unused]] auto run : state) saves.save();
        // The size is determined after the loop and doesn't add to the measured time.
        state.counters["bytes"] =
            static_cast<double>(Saver::getString(saves.getDataToSave()).size());
    });
}
BENCHMARK(saveOfALateGame)->Unit(benchmark::kMillisecond);

/// Budget: 0.1 ms, since every frame looks for changes.
void watchOverALateGame(benchmark::State& state) {
    withALateGame([&state](LoadSave& saves) {
        // The game has just been saved and nothing changes it between the calls, so this measures
        // the usual case of a frame without news.
        saves.save();
        for ([[maybe_unused]] auto run : state) saves.watch();
    });
}
BENCHMARK(watchOverALateGame)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace ravel
