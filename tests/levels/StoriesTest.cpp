// Plays every story and every boss, for players who don't do what the scripts expect.
#include <gtest/gtest.h>

#include "levels/Pupil.h"
#include "model/levels/BattleSetup.h"
#include "services/constants/BattleRules.h"
#include "services/events/BattleEvents.h"

namespace ravel {
namespace {

// Both tests below walk through this list, so a name added here is played with each of the five
// habits and is also left at eight different moments.
constexpr const char* LEVELS[]{
    "level7",       "bigBoss",      "newOne7",      "levelO3",     "newLand5",     "levelQOM",
    "newLand1",     "newLand2",     "mazeBoss",     "island1",     "island2",      "meduza1",
    "meduza2",      "meduza3",      "meduza3Mod2",  "BossOctopus", "magicForest1", "magicForest2",
    "magicForest3", "magicForest4", "magicForest6", "newOne5",     "spider1",      "spider2",
    "spider3",      "spider4",      "spider5",      "spider6",     "spiderBoss",   "Wood3",
    "darkElf1",     "darkElf2",     "darkElf4",     "darkElf6",    "darkElf7",     "pudge1",
    "islendT1"};

/// The waves of the side islands are made for each day, so here they get those of `island1`.
BattleSetup setupWithWaves(Game& game, const std::string& level) {
    BattleSetup setup = setupOfLevel(game, level);
    // The whole balance is borrowed, not only its list of waves, while the field and the rules
    // stay those of the level itself.
    if (setup.balance.enemys.empty()) setup.balance = setupOfLevel(game, "island1").balance;
    return setup;
}

/// What a player does again and again while the script runs.
struct Habit {
    const char* name;
    // Called between the pupil's turns, and no longer once the battle is over, so it needn't check
    // for that itself.
    std::function<void(GameEngine&)> act;
};

// GoogleTest finds this by the type of its argument and prints the habit's name for the parameter.
// It must stay in the namespace of Habit to be found.
void PrintTo(const Habit& habit, std::ostream* out) { *out << habit.name; }

class Stories : public testing::TestWithParam<Habit> {};

// One game, stage and host serve all the levels, and the counts are taken once before the first.
// Whatever a level leaves behind therefore also spoils the checks of the levels after it.
TEST_P(Stories, ReachAResultAndLeaveNoObjectsOrTimersBehind) {
    NewGame game;
    BattleHost host;
    const std::size_t objectsBefore = game.stage.children().size();
    const int timersBefore = game.scope.clockOf(frames(1)).timerCount();
    for (const std::string level : LEVELS) {
        {
            // The inner braces end the pupil and then the battle, in reverse order of their
            // creation, so that the counts below are taken without them.
            GameEngine battle(game, game.stage, setupWithWaves(game, level), host);
            battle.setSpeed(Speed::Double);
            Pupil pupil{game, battle};
            // The limit of 300 turns, 300 * 220 = 66000 in all, makes a script that gets stuck
            // fail the check below instead of looping for ever.
            for (int turn = 0; turn < 300 && !battle.result(); ++turn) {
                pupil.play(220);
                // A battle can be over some time before it has a result. The loop goes on through
                // that interval, but without the habit.
                if (!battle.isGameOwer()) GetParam().act(battle);
            }
            EXPECT_TRUE(battle.result()) << level;
        }
        game.frame();
        EXPECT_EQ(game.stage.children().size(), objectsBefore) << level;
        EXPECT_EQ(game.scope.clockOf(frames(1)).timerCount(), timersBefore) << level;
    }
}

void killAll(GameEngine& battle, int team) {
    // The loop runs over a copy, so a death that changes the battle's own list can't invalidate
    // the iteration.
    for (GameUnit* man : std::vector(battle.manArray())) {
        if (man->team == team && !man->isDead) man->death();
    }
}

/// Wins after 3000 ticks, when the script's figures are moving.
void winAfterAWhile(GameEngine& battle) {
    // Habits act only between turns, so the win comes at the end of the first turn that has passed
    // tick 3000, not at that very tick.
    if (battle.tickCount() > 3000) battle.decide(true);
}

// Both decisions fall within one call. Stories doesn't call a habit again once the battle is over,
// so the contrary decision couldn't wait for the next turn.
void loseWhileWinning(GameEngine& battle) {
    winAfterAWhile(battle);
    if (battle.isGameOwer()) battle.decide(false);
}

INSTANTIATE_TEST_SUITE_P(
    Scripts, Stories,
    testing::Values(
        Habit{"watches", [](GameEngine&) {}},
        Habit{"kills whoever comes", [](GameEngine& battle) { killAll(battle, TEAM_ENEMY); }},
        Habit{"loses everybody", [](GameEngine& battle) { killAll(battle, TEAM_PLAYER); }},
        Habit{"wins in mid-move", winAfterAWhile}, Habit{"loses while winning", loseWhileWinning}));

TEST(Scripts, LeaveNoObjectsOrTimersBehindWheneverThePlayerLeaves) {
    NewGame game;
    BattleHost host;
    const std::size_t objectsBefore = game.stage.children().size();
    const int timersBefore = game.scope.clockOf(frames(1)).timerCount();
    for (const std::string level : LEVELS) {
        // The steps grow with the time, so that early moments are tried more densely: 20, 120,
        // 270, 495, 832, 1338, 2097 and 3235. From 120, for example, 120 / 2 + 90 = 150 leads to
        // 270.
        for (int moment = 20; moment < 4000; moment += moment / 2 + 90) {
            {
                GameEngine battle(game, game.stage, setupWithWaves(game, level), host);
                // The pupil is a temporary that ends with this statement. The battle then ends at
                // the brace, whether it has a result or not.
                Pupil{game, battle}.play(moment);
            }
            game.frame();
            EXPECT_EQ(game.stage.children().size(), objectsBefore) << level << " after " << moment;
            EXPECT_EQ(game.scope.clockOf(frames(1)).timerCount(), timersBefore) << level << moment;
        }
    }
}

}  // namespace
}  // namespace ravel
