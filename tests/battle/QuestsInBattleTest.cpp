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
        bus.addEventListener(game.scope, TASK_DONE, [this](const auto& name) { done += name; });
    }
    Quest start(std::string_view name, int count = 0) {
        return {game.scope, bus, *all.find(name), count};
    }

    TestBattle test;
    Game& game = test.game;
    Observer& bus = game.observer;
    const TaskDefinitions& all = game.tasks.definitions;
    std::string done;
};

TEST_F(Quests, CountTheKillsOfARealBattleOnceEach) {
    const int enough = all.find("killSmallOrks50")->maxCount;
    const Quest orcs = start("killSmallOrks50", enough - 1), any = start("kill100Enemys"),
                sea = start("kill50Sea"), poison = start("poisonOrks");
    test.walker(ORC).addCast("Poison", {});
    test.battle.towerArray()[0]->grade({game.cardDefinitions, {"Knight"}}, 1);
    ASSERT_GT(test.runUntil([&] { return !done.empty(); }), 0);
    EXPECT_EQ(done, "killSmallOrks50");
    test.put(KNIGHT, TEAM_PLAYER, {100, 100}).death();
    test.walker(ORC).death();
    EXPECT_EQ(orcs.count(), enough);
    EXPECT_EQ(any.count(), 2);
    EXPECT_EQ(sea.count(), 0);
    EXPECT_EQ(poison.count(), 1);
}

TEST_F(Quests, StayFailedUntilTheNextBattle) {
    const Quest quest = start("t_60_no_towers");
    test.battle.towerArray()[0]->grade({game.cardDefinitions, {"Knight"}}, 1);
    bus.dispatchEvent(TIME_PASS, {"tournament1", "any", 60});
    EXPECT_EQ(done, "");
    bus.dispatchEvent(START_GAME, {});
    bus.dispatchEvent(TIME_PASS, {"tournament1", "any", 60});
    EXPECT_EQ(done, "t_60_no_towers");
}

TEST_F(Quests, MayBeDestroyedByWhoeverHearsThatTheyAreDone) {
    auto quest = std::make_unique<Quest>(game.scope, bus, *all.find("kill_gun_4"));
    bus.addEventListener(game.scope, TASK_DONE, [&](const auto&) { quest.reset(); });
    bus.dispatchEvent(KILL_GUN_4);
    EXPECT_FALSE(quest);
}

}  // namespace
}  // namespace ravel
