/*
 * Checks how quests count what happens in a battle. Quests are started on the observer of the
 * game, then fed either by a short real fight or by events sent by hand, and a listener gathers
 * the names of those that finish. A quest hears nothing from before its start, so a test must
 * create it before the kill or event that it should count.
 */
#include "battle/Waves.h"
#include "battle/towers/Tower.h"
#include "model/quests/TasksManager.h"
#include "services/constants/BattleRules.h"
#include "services/events/BattleEvents.h"
#include "services/events/QuestEvents.h"
#include "support/TestBattle.h"

namespace ravel {
namespace {

struct Quests : testing::Test {
    Quests() {
        // Names are joined without a separator. A comparison with one name therefore also proves
        // that it was reported once and that no other quest finished.
        bus.addEventListener(game.scope, TASK_DONE,
                             [this](const auto& name) { completed += name; });
    }
    Quest start(std::string_view name, int count = 0) {
        return {game.scope, bus, *all.find(name), count};
    }

    TestBattle test;
    Game& game = test.game;
    Observer& bus = game.observer;
    const TaskDefinitions& all = game.tasks.definitions;
    std::string completed;
};

TEST_F(Quests, CountEachKillOfARealBattleOnce) {
    const int neededKills = all.find("killSmallOrks50")->maxCount;
    // One kill short of its goal, so a single dead orc completes it and ends the run below.
    const Quest killSmallOrcs = start("killSmallOrks50", neededKills - 1);
    const Quest killAnybody = start("kill100Enemys");
    const Quest killSeaCreatures = start("kill50Sea");
    const Quest poisonOrcs = start("poisonOrks");
    test.walker(ORC).addCast("Poison", {});
    test.battle.towerArray()[0]->grade({game.cardDefinitions, {"Knight"}}, 1);
    ASSERT_GT(test.runUntil([&] { return !completed.empty(); }), 0);
    EXPECT_EQ(completed, "killSmallOrks50");
    // The counts below rest on these two deaths. The knight is on the player's side and adds
    // nothing, while the orc raises "kill100Enemys" to 2. The finished quest stays at its maximum,
    // and this orc has no poison, so "poisonOrks" stays at 1.
    test.put(KNIGHT, TEAM_PLAYER, {100, 100}).death();
    test.walker(ORC).death();
    EXPECT_EQ(killSmallOrcs.count(), neededKills);
    EXPECT_EQ(killAnybody.count(), 2);
    EXPECT_EQ(killSeaCreatures.count(), 0);
    EXPECT_EQ(poisonOrcs.count(), 1);
}

TEST_F(Quests, ThatFailedStayFailedUntilTheNextBattle) {
    const Quest quest = start("t_60_no_towers");
    // Building a tower breaks the condition of this quest, so the first TIME_PASS must not
    // complete it. START_GAME clears the failure, and the same event then succeeds.
    test.battle.towerArray()[0]->grade({game.cardDefinitions, {"Knight"}}, 1);
    bus.dispatchEvent(TIME_PASS, {"tournament1", "any", 60});
    EXPECT_EQ(completed, "");
    bus.dispatchEvent(START_GAME, {});
    bus.dispatchEvent(TIME_PASS, {"tournament1", "any", 60});
    EXPECT_EQ(completed, "t_60_no_towers");
}

TEST_F(Quests, MayBeDestroyedByAListenerToTheirCompletion) {
    auto quest = std::make_unique<Quest>(game.scope, bus, *all.find("kill_gun_4"));
    // TASK_DONE is sent while the quest is still handling KILL_GUN_4, so the quest is destroyed in
    // the middle of its own work. It must not touch its members after reporting.
    bus.addEventListener(game.scope, TASK_DONE, [&](const auto&) { quest.reset(); });
    bus.dispatchEvent(KILL_GUN_4);
    EXPECT_FALSE(quest);
}

}  // namespace
}  // namespace ravel
