/*
 * Checks a boss script in a small battle with one soldier as the victim. The fixture sees the
 * script's decisions from outside: the victim carries the effect "anim/Danger" while he is chosen,
 * and her end shows as a figure with the skin "Duza" in its death animation. Some tests only
 * announce waves to the script, which brings no enemies, while those about her end start the
 * battle's two real waves.
 */
#include <gmock/gmock.h>

#include "battle/FieldTouches.h"
#include "battle/towers/TowerMenu.h"
#include "levels/ScriptedBattle.h"
#include "services/constants/Clips.h"

namespace ravel {
namespace {

struct Medusa : testing::Test {
    ScriptedBattle test{"Meduza3"};
    // The victim is created through `test`, so he must stay declared after it: members are
    // initialised in the order of their declaration.
    GameUnit& victim = test.dummy({700, 300}, TEAM_PLAYER, KNIGHT);

    bool isChosen() const { return victim.getEffect("anim/Danger") != nullptr; }
    /// False if Medusa doesn't choose the victim within that time.
    bool waitUntilChosen(int ticks) {
        // Single ticks make the wait stop on the very tick of the choice, from which the attack
        // test counts. If he is already chosen, no time passes at all.
        for (int tick = 0; tick < ticks && !isChosen(); ++tick) test.run(1);
        return isChosen();
    }
    bool isTurnedToStone() const {
        return std::ranges::any_of(test.battle.mcUnitsContainer->children(), [](const auto& node) {
            const auto figure = std::dynamic_pointer_cast<BoneSprite>(node);
            return figure && figure->definition().skin == "Duza" &&
                   figure->animation() == ANIM_DEATH;
        });
    }
};

TEST_F(Medusa, ChoosesThreeVictimsForEachWaveThatHasCome) {
    EXPECT_FALSE(waitUntilChosen(1000));
    for (const int wave : {1, 2}) {
        test.announce(wave);
        int timesChosen = 0;
        // The loop ends when 1000 ticks pass without a choice. Waiting until she looks away keeps
        // one choice from being counted again and again. Wave 1 has to give 3 choices and wave 2
        // has to give 6.
        while (waitUntilChosen(1000)) {
            waitFor(test.game, "her to look away", [this] { return !isChosen(); });
            ++timesChosen;
        }
        EXPECT_EQ(timesChosen, 3 * wave);
    }
}

TEST_F(Medusa, WarnsHerVictimBeforeEachOfHerAttacks) {
    test.announce(15);
    std::set<std::string> attacks;
    for (int turn = 0; turn < 20; ++turn) {
        ASSERT_TRUE(waitUntilChosen(1000));
        // Full health at the start of each turn means that any loss below comes from this attack.
        victim.hp = DUMMY_HP;
        // The warning must hold for 209 ticks without harm. The attack falls into the next 60, so
        // by tick 269 the mark has to be gone.
        test.run(209);
        EXPECT_EQ(victim.hp, DUMMY_HP);
        EXPECT_TRUE(isChosen());
        test.run(60);
        EXPECT_FALSE(isChosen());
        const bool isHurt = victim.hp < DUMMY_HP;
        // Exactly one of the two must be true: either he is hurt, or he carries "StunStone".
        EXPECT_NE(victim.isHaveCast("StunStone"), isHurt);
        const bool isStunned = victim.isHaveCast("Stun");
        if (!isHurt)
            attacks.insert("look");
        else
            attacks.insert(isStunned ? "tail" : "fist");
        test.run(200);
    }
    // A set is sorted, so this demands all three kinds within the 20 turns, in alphabetical order,
    // and no fourth.
    EXPECT_THAT(attacks, testing::ElementsAre("fist", "look", "tail"));
}

TEST_F(Medusa, TurnsHerselfToStoneAndLosesInTheLastWave) {
    test.run(100);
    const GameUnit& orc = test.dummy({100, 100});
    // The condition itself asks for the next wave on each check, until the counter has passed 1.
    waitFor(test.game, "the second wave", [this] {
        test.battle.waves().startNextWave();
        return test.battle.waves().currentWave() > 1;
    });
    test.battle.waves().startNextWave();
    TowerMenu& menu = test.battle.towerArray().front()->menu();
    // Opens the menu anew on each check until the view starts to move, so that a menu is there for
    // the script to close.
    const auto isViewMoving = [&] {
        const bool isMoving = test.battle.touches().zoom.isMoving();
        if (!isMoving) menu.showMenu();
        return isMoving;
    };
    ASSERT_GE(test.runUntil(isViewMoving, 20'000), 0);
    EXPECT_FALSE(menu.isOpen()) << "it would cover her end";
    ASSERT_GE(test.runUntil([&] { return isTurnedToStone(); }, 200), 0);
    ASSERT_FALSE(orc.isDead);
    ASSERT_GE(test.runUntil([&] { return test.battle.isSettled(); }, 200), 0);
    // The battle is settled by now, so this is the number of lives that the result has to report.
    // The passing enemy below still lowers the battle's own counter, but must not change the
    // result.
    const int lives = test.battle.lives();
    test.game.observer.dispatchEvent(ENEMY_PASS, test.walker(ORC));
    EXPECT_LT(test.battle.lives(), lives);
    // Noted while the orc still lives, so that a reward for his death would show.
    const int coins = test.battle.money();
    test.run(70);
    EXPECT_TRUE(orc.isDead);
    EXPECT_EQ(test.battle.money(), coins) << "stone pays nothing";
    test.run(400);
    ASSERT_TRUE(test.battle.result());
    EXPECT_TRUE(test.battle.result()->isWon);
    EXPECT_EQ(test.battle.result()->lives, lives)
        << "an enemy who escaped afterwards costs nothing";
}

// The parameter tells whether the unit of type 8 stays on the field. Either way her end has to
// come before the dialogue.
struct MedusasGuest : Medusa, testing::WithParamInterface<bool> {};
INSTANTIATE_TEST_SUITE_P(Lives, MedusasGuest, testing::Bool());

TEST_P(MedusasGuest, SpeaksOnlyAfterSheHasTurnedToStone) {
    constexpr int DUNSTAN = 8;
    test.run(100);
    for (const int wave : {1, 2}) {
        waitFor(test.game, "the wave", [&] {
            test.battle.waves().startNextWave();
            return test.battle.waves().currentWave() > wave;
        });
    }
    // The loop goes over a copy, since deleting units may change the battle's own list.
    for (GameUnit* man : std::vector(test.battle.manArray())) {
        if (man->team == TEAM_ENEMY || (man->data.type == DUNSTAN && !GetParam())) man->deleteIt();
    }
    test.run(30);
    EXPECT_TRUE(test.battle.isSettled());
    const auto isTold = [&] { return test.game.stage.find("tap to go on") != nullptr; };
    ASSERT_GE(test.runUntil(isTold, 1800), 0);
    EXPECT_TRUE(isTurnedToStone());
}

}  // namespace
}  // namespace ravel
