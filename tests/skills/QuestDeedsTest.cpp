// Completes every quest once, by doing what a player would do for it.
#include "battle/Waves.h"
#include "battle/hud/MagicManager.h"
#include "model/heroes/HeroTraining.h"
#include "model/map/LevelBattle.h"
#include "model/map/LevelsManager.h"
#include "model/map/NodeData.h"
#include "model/map/Outposts.h"
#include "model/quests/TasksManager.h"
#include "model/units/Roster.h"
#include "services/events/QuestEvents.h"
#include "skills/Skills.h"
#include "support/TestBattle.h"

namespace ravel {
namespace {

using Deed = std::function<void(TestBattle&)>;

// An empty deed marks a quest that is listed but not tried. The battle is built from setup before
// the deed runs, so whatever the battle needs at its start belongs in setup and not in the deed.
struct QuestDeed {
    const char* quest;
    Deed deed;
    BattleSetup setup = straightRoad();
};

// ---- what a player does

Deed winBattle(const char* level, int stars = 3, int mod = 0) {
    // The deed runs long after this function has returned, so it keeps copies of the arguments.
    return [=](TestBattle& test) {
        test.game.levels.addLevel(level);
        winLevel(test.game, planLevel(test.game, level, mod), stars);
    };
}

// Takes the first unit of that kind in the roster that isn't a boss, so the roster must hold one.
// A single death is enough because the test starts the quest one step short of its goal.
Deed killOneOf(UnitType kind) {
    return [kind](TestBattle& test) {
        const auto& all = test.game.roster.all();
        const auto found = std::ranges::find_if(all, [&](const auto& entry) {
            return entry.second.unitType == kind && !test.game.roster.isBoss(entry.first);
        });
        test.put(found->first, TEAM_ENEMY, {500, 400}).death();
    };
}

// No frames run after the cast is added, so the quest has to count it during addCast itself.
Deed afflictOrcWith(const char* cast) {
    return
        [cast](TestBattle& test) { test.walker(ORC).addCast(cast, {.time = 60, .perDamage = 1}); };
}

/// Kills that many enemies with one shot of the first hero's gun.
Deed shootWithHero1(int type, int count) {
    return [=](TestBattle& test) {
        GameUnit& man = test.dummy({500, 400}, TEAM_PLAYER, KNIGHT);
        castOnly(man);
        // Turns him to the right, where the enemies stand at a larger x.
        man.rotateUnit(1);
        man.addSpells(std::array{Record::parse(
            R"({"reloading": 10, "castAnim": "cast", "name": "Hero1ShotgunSpell"})")});
        // The enemies share one spot and have 1 hp, so that a single shot can kill them all.
        for (int i = 0; i < count; ++i)
            test.dummy({500 + MELEE_DISTANCE, 400}, TEAM_ENEMY, type).hp = 1;
        test.game.run(100);
    };
}

// Makes the card part of the battle's setup. It is the one card there, so the deed can cast icon 0
// without knowing its name.
QuestDeed useCard(const char* quest, const char* card) {
    BattleSetup setup = straightRoad();
    setup.magicCards = {{card, CardKind::Magic}};
    setup.field.grid.assign(39, std::string(69, '.'));
    const auto cast = [](TestBattle& test) {
        test.battle.waves().startNextWave();
        test.game.run(40);
        test.battle.magic().icons()[0]->cast({300, 400});
    };
    return {quest, cast, std::move(setup)};
}

// Gives the battle as many waves as asked for and starts it at that number, so that one call of
// startNextWave reaches the goal. For 30 the setup holds 30 waves of one orc, and no frame has to
// run.
QuestDeed reachWave(const char* quest, int wave) {
    BattleSetup setup = straightRoad(std::vector<Wave>(wave, {{{ORC, 1}}}));
    setup.level = "survivalLevel1";
    setup.rules.isSurvival = true;
    setup.startWave = wave;
    return {quest, [](TestBattle& test) { test.battle.waves().startNextWave(); }, std::move(setup)};
}

QuestDeed surviveFor(const char* quest, int seconds) {
    BattleSetup setup = straightRoad();
    setup.node = "tournament1";
    const auto wait = [seconds](TestBattle& test) {
        test.dummy({500, 200});  // an enemy who keeps the battle from ending
        test.battle.waves().startNextWave();
        // One frame more than the whole time, so that the last second is over when the quest is
        // checked.
        test.game.run(FRAMES_PER_SECOND * seconds + 1);
    };
    return {quest, wait, std::move(setup)};
}

/// Wins at the outpost on the day before, so that this day begins.
Deed reachOutpostDay(int days) {
    return [days](TestBattle& test) {
        // Winning begins the next day: to reach day 7, the outpost is put at day 6 first.
        test.game.levels.addLevel("avanpost1")->day = days - 1;
        winOutpost(test.game, test.game.levels.getLevelDataFile("avanpost1"));
    };
}

void hireSecondHero(TestBattle& test) { hireHero(test.game, "Hero2", "Hero2"); }

// Nobody can do these yet, or ever.
const Deed TOURNAMENTS_NEED_A_SERVER;
// Both are empty functions, which convert to false, and that is how the test knows to skip them.
const Deed NOBODY_CAN_BE_INVITED;

// Rows in braces use the default road, while the helpers that return a whole QuestDeed bring a
// setup of their own. The table must stay below the two empty deeds: it copies them, and such
// objects are initialised in the order of their definition.
const std::vector<QuestDeed> DEEDS{
    {"poisonOrks", afflictOrcWith("Poison")},
    {"kill_gun_4", shootWithHero1(ORC, 4)},
    {"stun50", afflictOrcWith("Stun")},

    {"protectAvanpost", reachOutpostDay(2)},
    {"protectAvanpost_7", reachOutpostDay(7)},
    {"protectAvanpost_14", reachOutpostDay(14)},
    {"protectAvanpost_no_towers", reachOutpostDay(2)},
    {"win_level1_mod1", winBattle("level1", 3, 1)},
    {"win_level10_3stars", winBattle("level10")},
    reachWave("survival_3", 3),
    reachWave("survival_6", 6),
    reachWave("survival_9", 9),
    reachWave("survival_12", 12),
    reachWave("survival_15", 15),
    reachWave("survival_18", 18),
    reachWave("survival_21", 21),
    reachWave("survival_24", 24),
    reachWave("survival_27", 27),
    reachWave("survival_30", 30),
    {"scientist_search", winBattle("levelO3", 1)},
    {"kill_minotaur", winBattle("mazeBoss", 1)},
    {"kill_gun_minotaurs_10", shootWithHero1(49, 1)},
    {"kill50Sea", killOneOf(UnitType::SEA)},
    {"kill100Enemys", killOneOf(UnitType::ORK)},
    {"win_island3", winBattle("island3", 1)},
    useCard("magic_use_rabits_10", "RabitFall"),
    useCard("magic_use_tp_back", "TpBack"),
    useCard("magic_use_kill_all", "KillAll"),
    useCard("magic_use_mass_light", "MassLight"),
    useCard("magic_use_ufo", "Ufo"),
    surviveFor("t_start", 1),
    surviveFor("t_240", 240),
    surviveFor("t_120_no_magic", 120),
    surviveFor("t_120_no_towers", 120),
    surviveFor("t_60_no_towers", 60),
    {"win_s_boss_not_die", winBattle("spiderBoss", 1)},
    {"win_octopus_not_die", winBattle("island6", 1)},

    // The game never offers these to a player.
    {"1_test", winBattle("level10")},
    {"buyHero2", hireSecondHero},
    {"inviteFriend", NOBODY_CAN_BE_INVITED},
    {"killSmallOrks50", killOneOf(UnitType::ORK)},
    {"killSpider100", killOneOf(UnitType::SPIDER)},
    {"killSpider50", killOneOf(UnitType::SPIDER)},
    {"level7_3stars", winBattle("level7")},
    {"level7_mod1", winBattle("level7", 3, 1)},
    {"level7_mod2", winBattle("level7", 3, 2)},
    {"level8_3stars", winBattle("level8")},
    {"win_tournament_first", TOURNAMENTS_NEED_A_SERVER},
    {"win_tournament_top5_1", TOURNAMENTS_NEED_A_SERVER},
    {"win_tournament_top5_2", TOURNAMENTS_NEED_A_SERVER},
    {"win_tournament_top5_3", TOURNAMENTS_NEED_A_SERVER},
    {"win_tournament_top5_4", TOURNAMENTS_NEED_A_SERVER},
    {"win_tournament_top5_5", TOURNAMENTS_NEED_A_SERVER},
    {"win_tournament_top5_6", TOURNAMENTS_NEED_A_SERVER},
};

TEST(QuestDeeds, CompleteEveryQuestThatAPlayerCanDo) {
    std::set<std::string_view> listed;
    for (const auto& [name, deed, setup] : DEEDS) {
        // Comes before the skip, so that quests nobody can do still count as listed. A name that
        // stands in two rows fails here.
        EXPECT_TRUE(listed.insert(name).second) << name;
        if (!deed) continue;
        TestBattle test(setup, skills::registerAll);
        const TaskDefinition& data = *test.game.tasks.definitions.find(name);
        // Starts one step short of the goal, so one deed completes it: with a maxCount of 50 it
        // begins at 49.
        const Quest quest(test.game.scope, test.game.observer, data, data.maxCount - 1);
        std::vector<std::string> completed;
        test.game.observer.addEventListener(
            test.game.scope, TASK_DONE,
            [&](const std::string& quest) { completed.push_back(quest); });
        deed(test);
        // Compares the whole list, so it also fails if the deed completes another quest or this
        // one twice.
        EXPECT_EQ(completed, std::vector<std::string>{name});
    }
    const TestGame game;
    const TaskDefinitions& all = game.tasks.definitions;
    // Names are listed once and must be known, so equal numbers mean that no quest lacks a row. A
    // new quest fails here until it gets one.
    EXPECT_EQ(listed.size(), all.newGame.size() + all.autoUnlock.size() + all.spare.size());
    for (const std::string_view name : listed) EXPECT_TRUE(all.find(name)) << name;
}

}  // namespace
}  // namespace ravel
