/*
 * Sends map, battle and card events to a test game and checks how its quests are unlocked,
 * counted, finished, stored and loaded. A fake games service records the quests reported as
 * achievements, which shows what was finished even when no slot held the quest. Slots are filled
 * only by an explicit call, so the tests can choose whether an event comes before or after a quest
 * has its turn. The last test needs no game, as it only builds quest definitions from text.
 */
#include "engine/Record.h"
#include "model/cards/CardManager.h"
#include "model/map/LevelBattle.h"
#include "model/map/LevelsManager.h"
#include "model/quests/TasksManager.h"
#include "services/constants/UnitType.h"
#include "services/events/BattleEvents.h"
#include "services/events/MapEvents.h"
#include "services/events/QuestEvents.h"
#include "services/events/ResultEvents.h"
#include "services/online/BackEndClient.h"
#include "services/outside/GamesService.h"
#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"
#include "support/FewQuests.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

using Names = std::vector<std::string>;

struct SignedIn : GamesService {
    bool isConnected() const override { return true; }
    void storeAchievement(const std::string& quest) override { stored.push_back(quest); }

    Names stored;
};

struct Quests : testing::Test {
    Platform platform() {
        Platform platform = testPlatform();
        // The platform holds a pointer to the service, so service is declared before game: it is
        // built first and destroyed last.
        platform.providers.gamesService = &service;
        return platform;
    }
    /// Returns the quests that were added to those of a new game.
    Names unlocked() const {
        // Works on a copy and takes the starting quests out of it, so the order in which the
        // others were unlocked is kept.
        Names names = tasks.addedTasks();
        for (const TaskDefinition& quest : tasks.definitions.newGame) std::erase(names, quest.name);
        return names;
    }

    SignedIn service;
    TestGame game{platform()};
    TasksManager& tasks = game.tasks;
    Observer& bus = game.observer;
};

TEST_F(Quests, AreUnlockedOnceByWinsPlacesAndCards) {
    bus.dispatchEvent(MAP_LEVEL_ADDED, "heroTasks1");
    // level7 is won twice, yet its quest may be in the list only once.
    for (const char* level : {"level4", "level7", "level7"}) {
        game.levels.addLevel(level);
        winLevel(game, planLevel(game, level), 3);
    }
    game.cards.addNewCard({"Ufo", CardKind::Magic});
    EXPECT_EQ(unlocked(), (Names{"kill100Enemys", "protectAvanpost", "protectAvanpost_no_towers",
                                 "magic_use_ufo"}));
    bus.dispatchEvent(NO_MORE_LEVELS);
    EXPECT_EQ(unlocked().back(), "t_60_no_towers");
}

TEST_F(Quests, ThatAreDoneBeforeTheirTurnEndWithoutANotice) {
    // The slots haven't been filled, so survival_3 is still waiting for its turn. Finishing it
    // then must not dispatch TASK_DONE, and this listener fails the test if that happens.
    bus.addEventListener(game.scope, TASK_DONE, [](const std::string& name) { FAIL() << name; });
    tasks.addTask("survival_3");
    bus.dispatchEvent(START_WAVE, {3, 99, "survivalLevel1"});
    EXPECT_EQ(tasks.tasksDone(), Names{"survival_3"});
    // The finished quest has moved to tasksDone and its follower has taken its place among the
    // added ones.
    EXPECT_EQ(unlocked(), Names{"survival_6"});
    EXPECT_EQ(service.stored, Names{"survival_3"});
}

TEST_F(Quests, CountOnlyInTheirSlotsWhichAreFilledAgainAfterAWait) {
    keepOnly(tasks, "kill_gun_4");
    // Sent while the slots are empty, so it must be lost: the count is still 0 once the quest has
    // its slot.
    bus.dispatchEvent(KILL_GUN_4);
    tasks.addDefaultTasks();
    // Refers to the slot's own object, which stays in use after the quest is removed, since its
    // timer then measures the wait.
    Quest& quest = *tasks.slot(2);
    EXPECT_EQ(quest.count(), 0);
    bus.dispatchEvent(KILL_GUN_4);
    EXPECT_EQ(service.stored, Names{"kill_gun_4"});

    quest.isDone = true;
    tasks.removeComplettedTask(quest.data.name);
    EXPECT_FALSE(tasks.isNewTask()) << "nothing waits";
    tasks.addTask("kill100Enemys");
    // The wait ends in the second that the timer names: one second later than now is too early, an
    // equal time is enough.
    quest.timer = TEST_TIME + 1;
    EXPECT_FALSE(tasks.isNewTask());
    quest.timer = TEST_TIME;
    EXPECT_TRUE(tasks.isNewTask());
    EXPECT_EQ(tasks.slot(2)->data.name, "kill100Enemys");
    const std::vector<int>& keys = tasks.definitions.keyChests.maxPartsCounts;
    EXPECT_EQ(tasks.getMaxPartsCount(), keys.front());
    // Without an argument the current chest counts, here the first. Chest 12 already has the last
    // price of the list.
    EXPECT_EQ(tasks.getMaxPartsCount(12), keys.back());
}

TEST_F(Quests, OfTournamentsTakeNoSlotWithoutAServer) {
    // Declared before the game that points to it, so it outlives that game. The flag lets the test
    // switch the connection off and on while the game runs.
    struct Server : BackEndClient {
        bool isOk() const override { return isOn; }
        bool isOn = true;
    } server;
    Platform online = platform();
    online.providers.backEnd = &server;
    TestGame next(std::move(online));
    keepOnly(next.tasks);
    next.observer.dispatchEvent(NO_MORE_LEVELS);
    next.tasks.addDefaultTasks();
    EXPECT_EQ(next.tasks.slot(1)->data.name, "t_start");
    // Without the server t_start loses slot 1 to survival_3. It isn't forgotten, though: after
    // survival_3 is removed there is no next quest, and when the server is back t_start is offered
    // again.
    server.isOn = false;
    next.tasks.addTask("survival_3");
    next.tasks.addDefaultTasks();
    EXPECT_EQ(next.tasks.slot(1)->data.name, "survival_3");
    next.tasks.removeTask("survival_3");
    EXPECT_FALSE(next.tasks.getNextTask(1));
    server.isOn = true;
    EXPECT_EQ(next.tasks.getNextTask(1)->name, "t_start");
}

TEST_F(Quests, OfALoadedSaveGoOnCountingAndThoseOfTheOldOneAreGone) {
    tasks.addDefaultTasks();
    tasks.removeTask("win_island3");
    const Json stored = Json::parse(R"({"addedTasks": ["win_island3", "kill_gun_minotaurs_10"],
        "tasksDone": ["magic_use_ufo"], "currentChest": 4, "partsCount": 2,
        "tasks": [{"name": "kill_gun_minotaurs_10", "count": 3, "timer": 77, "isDone": false}]})");
    Json record = game.saves.getDataToSave();
    record["tasks"] = stored;
    // A quest that this game doesn't know is put into both lists, and on the board even ahead of
    // the known one. It must vanish on loading, so that the next save equals the record without
    // it.
    record["tasks"]["addedTasks"].push_back("ofAnotherVersion");
    Json& board = record["tasks"]["tasks"];
    board.insert(board.begin(), Json{{"name", "ofAnotherVersion"}});
    ASSERT_TRUE(game.saves.loadThisData(record));
    EXPECT_EQ(game.saves.getDataToSave()["tasks"], stored);

    // KILL_GUN_4 belonged to the quest that was in the slot before loading, so it must add
    // nothing. The minotaur raises the loaded count from 3 to 4. The Ufo card may not bring back
    // magic_use_ufo, which the save lists as done.
    bus.dispatchEvent(KILL_GUN_4);
    bus.dispatchEvent(KILL_GUN, {UnitType::MINOTAUR, 1});
    bus.dispatchEvent(WIN_MAP_LEVEL, {"island3", 0, 1});
    game.cards.addNewCard({"Ufo", CardKind::Magic});
    EXPECT_EQ(tasks.slot(2)->count(), 4);
    EXPECT_EQ(tasks.addedTasks(), (Names{"kill_gun_minotaurs_10", "survival_3"}));
    EXPECT_EQ(service.stored, Names{"win_island3"});
}

TEST(QuestData, ThatCouldNeverMatchIsRefused) {
    // Puts one event into the smallest complete quest file and builds the definitions from it. The
    // result is thrown away, since only an exception matters.
    const auto read = [](const std::string& spec) {
        TaskDefinitions(
            Record::parse(
                R"({"newGame": [], "autoUnlock": [], "spare": [{"name": "a", "level": 1, "events": [)" +
                spec + "]}]}"),
            Record::load(shippedFolders().data + "/quests/keyChests.json"));
    };
    EXPECT_NO_THROW(read(R"({"event": "MONSTER_DIE", "params": {"team": 0}})"));
    // In turn: an event that doesn't exist, a misspelt parameter, text in place of a number, a
    // unit type that doesn't exist, and a plain text where the parameters should be an object.
    // Each would otherwise load quietly and leave a quest that nobody can finish.
    for (const char* spec :
         {R"({"event": "MONSTER_DYE"})", R"({"event": "MONSTER_DIE", "params": {"taem": 0}})",
          R"({"event": "MONSTER_DIE", "params": {"team": "0"}})",
          R"({"event": "MONSTER_DIE", "params": {"unitType": "ORC"}})",
          R"({"event": "MONSTER_DIE", "params": "Man41"})"}) {
        EXPECT_THROW(read(spec), DataError) << spec;
    }
}

}  // namespace
}  // namespace ravel
