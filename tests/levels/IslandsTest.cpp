// Checks the scripts of the islands, and the stories that levels tell.
#include "battle/towers/Tower.h"
#include "battle/towers/TowerMenu.h"
#include "levels/Pupil.h"
#include "levels/ScriptedBattle.h"
#include "levels/Stories.h"
#include "model/map/LevelsManager.h"
#include "services/Localization.h"
#include "services/Utils.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

// Counts the units of all teams, so the numbers that the cook's tests expect hold only while
// nobody but their own soldiers is on the field.
int countLiving(const GameEngine& battle) {
    return static_cast<int>(std::ranges::count(battle.manArray(), false, &GameUnit::isDead));
}

// ---- the cook's hook: its mark appears at tick 150, the hook 120 ticks later, and it flies for 20

TEST(CooksIsland, HooksASoldierUnlessOnlyOneIsLeft) {
    ScriptedBattle test("Pudge2");
    test.dummy({300, 600}, TEAM_PLAYER);
    test.dummy({700, 600}, TEAM_PLAYER);
    // The mark comes at tick 150 and the hook at 270, and its flight lasts until about 290. So at
    // 285 both soldiers still live, and 15 ticks later one of them has been caught.
    test.game.run(285);
    EXPECT_EQ(countLiving(test.battle), 2);
    test.game.run(15);
    EXPECT_EQ(countLiving(test.battle), 1);
    // The remaining soldier has to outlive almost seven times the 290 ticks that the first catch
    // took.
    test.game.run(2000);
    EXPECT_EQ(countLiving(test.battle), 1);
}

TEST(CooksIsland, HooksWhoeverStandsAtItsMarkWhenTheHookComes) {
    ScriptedBattle test("Pudge2");
    std::vector<GameUnit*> soldiers, orcs;
    for (const float x : {300.F, 700.F}) soldiers.push_back(&test.dummy({x, 600}, TEAM_PLAYER));
    // Tick 160 lies between the mark (150) and the hook (270), so the soldiers change places with
    // the orcs while the mark is already lying there.
    test.game.run(160);
    for (GameUnit* soldier : soldiers) {
        // The orc has to be placed first, because it takes the position that the soldier gives up
        // in the next line.
        orcs.push_back(&test.dummy(soldier->position()));
        soldier->setPosition(soldier->position() - Vec2{0, 100});
    }
    test.game.run(150);
    // Both soldiers get an orc in their place, since the test doesn't know which of them was
    // marked. Exactly one orc must die, whichever it is.
    EXPECT_EQ(std::ranges::count(orcs, true, &GameUnit::isDead), 1);
    EXPECT_EQ(std::ranges::count(soldiers, true, &GameUnit::isDead), 0);
}

TEST(CooksIsland, HooksNobodyInTheLastWave) {
    // Only the second argument differs from the set-up of the first test, where a soldier is dead
    // by tick 300. Here both must live through 1000 ticks.
    ScriptedBattle test("Pudge2", 1);
    test.dummy({300, 600}, TEAM_PLAYER);
    test.dummy({700, 600}, TEAM_PLAYER);
    test.game.run(1000);
    EXPECT_EQ(countLiving(test.battle), 2);
}

// ---- stories and talks

TEST(PiratesIsland, ShowsTheLandingOnTheFirstDayOnly) {
    for (const int day : {0, 1}) {
        TestBattle test(roadWithScript("IslendT1"), [](Game& game) { levels::registerAll(game); });
        test.game.levels.lastPlayedLevel().progress = day;
        // A second battle on the same game and stage. It is made after progress was set, so its
        // script starts with the day of this round.
        GameEngine battle(test.game, test.game.stage, roadWithScript("IslendT1"), test.host);
        GameUnit& man =
            *battle.createMan({.type = KNIGHT, .team = TEAM_PLAYER, .position = {500, 200}});
        const Vec2 post = man.pointToStay;
        test.game.run(60);
        // The landing is recognised by the order that it gives: on day 0 the knight's pointToStay
        // changes within 60 frames, on day 1 it stays as it was.
        EXPECT_EQ(man.pointToStay != post, day == 0);
    }
}

/// A quick player may fight while he reads.
TEST(Stories, LetThePlayerCallTheFirstWaveMeanwhile) {
    for (const char* script : {"IslendT1", "darkElf1", "level5", "Spider2", "Spider3"}) {
        TestBattle test(roadWithScript(script), [](Game& game) {
            levels::registerAll(game);
            game.levels.lastPlayedLevel().progress = 0;
        });
        test.game.run(10);
        // Nothing has been tapped so far, so a story that waits for the reader is still open when
        // the wave is called.
        test.battle.waves().startNextWave();
        test.game.run(100);
        EXPECT_TRUE(std::ranges::any_of(test.battle.manArray(), [](const GameUnit* man) {
            return man->team == TEAM_ENEMY;
        })) << script;
    }
}

/// Nobody can build or give orders while he reads.
TEST(Stories, StopTheCountdown) {
    // Two waves are needed, because the countdown that is checked here runs between the end of the
    // first and the start of the second.
    const Wave wave{{{ORC, 1}}};
    TestBattle test(straightRoad({wave, wave}));
    const Waves& waves = test.battle.waves();
    test.battle.waves().startNextWave();
    waitFor(test.game, "the end of the wave", [&] { return !waves.isWaveGoTime(); });
    const int timeLeft = waves.waveTimer;
    test.battle.scope.start(levels::tell(test.battle, {{.text = "Islends2_story_1"}}));
    test.game.run(60);
    EXPECT_EQ(waves.waveTimer, timeLeft);
    // The story has a single line, so one tap ends it and the timer must fall again within the
    // next 10 frames.
    test.game.tap(SCREEN_CENTRE);
    test.game.run(10);
    EXPECT_LT(waves.waveTimer, timeLeft);
}

TEST(Stories, CloseMenusInTheMiddleOfAFight) {
    TestBattle test;
    TowerMenu& menu = test.battle.towerArray().front()->menu();
    menu.showMenu();
    test.battle.scope.start(levels::tellInPause(test.battle, {{.text = "Islends2_story_1"}}));
    // The pause has to be there as soon as the story is started, before any frame has run. The
    // menu may take up to 10 frames to close.
    EXPECT_TRUE(test.battle.isPause());
    test.game.run(10);
    EXPECT_FALSE(menu.isMenuShowed());
}

TEST(BridgeQuarrel, BeginsWhenTheSecondTowerIsUpgraded) {
    BattleSetup setup = roadWithScript("BridgeQuarrel");
    setup.field.spots = {{300, 330}, {600, 330}};
    TestBattle test(std::move(setup), levels::registerAll);
    test.battle.setMoney(10'000);
    const auto isQuarrelling = [&] { return test.battle.isPause(); };
    const auto build = [&](std::size_t spot, int level) {
        test.battle.towerArray()[spot]->grade({test.game.cardDefinitions, {.name = "Knight"}},
                                              level);
        test.game.run(35);
    };
    build(1, 1);
    EXPECT_FALSE(isQuarrelling()) << "nobody has spoken yet";
    // Gives the talk that comes before the quarrel time to be read. A battle that is still paused
    // by it would look like a quarrel to the checks below, which only ask isPause().
    for (int line = 0; line < 5; ++line) {
        test.game.run(60);
        test.game.tap(SCREEN_CENTRE);
    }
    build(0, 1);
    EXPECT_FALSE(isQuarrelling());
    // Neither the second tower built nor the first upgrade is enough: the spot with index 0
    // reaches level 2 without a quarrel, and only level 2 on index 1 starts it.
    build(0, 2);
    EXPECT_FALSE(isQuarrelling());
    build(1, 2);
    EXPECT_TRUE(isQuarrelling());
}

TEST(HillGossip, NeedsTwoEnemiesOnTheGround) {
    const Vec2 hill{GW - 50, 200};
    ScriptedBattle test("level5");
    // Counts the story as told, so that its lines don't fill the frames in which the gossip is
    // awaited.
    test.game.data.markSeen("test_STORY");
    // Each call lets the battle go on for 305 frames, and the enemies of earlier calls stay on the
    // hill. The three calls thus see one walker, then a walker and a flyer, then two walkers and a
    // flyer.
    const auto isTalkHeard = [&] {
        test.game.run(305);
        return test.battle.mcEffectsContainer->find("help") != nullptr;
    };
    test.dummy(hill);
    EXPECT_FALSE(isTalkHeard());
    test.dummy(hill).isFlying.setBase(true);
    EXPECT_FALSE(isTalkHeard());
    test.dummy(hill);
    EXPECT_TRUE(isTalkHeard());
}

TEST(Octopus, SendsTheFirstWaveAfterHisTalk) {
    constexpr int LINES = 5;
    ScriptedBattle test("BossOctopus");
    test.game.run(60);
    for (int line = 0; line < LINES; ++line) {
        test.game.run(60);
        // Checked before each tap, so the wave may not start until the fifth and last line has
        // been tapped away.
        EXPECT_FALSE(test.battle.waves().isWaveGoTime());
        test.game.tap(SCREEN_CENTRE);
    }
    test.game.run(30);
    EXPECT_TRUE(test.battle.waves().isWaveGoTime());
}

/// The octopus boasts before each blow, and in French his next line comes before the first one is
/// over.
TEST(Octopus, ShowsEachLineLongEnoughToRead) {
    ScriptedBattle test("BossOctopus");
    test.game.texts.setLanguage("fr");
    test.run(400);
    test.announce(1);
    std::map<std::string, int> framesShown;
    for (int frame = 0; frame < 3000; ++frame) {
        // Puts a new soldier in place at frames 0, 300 and so on up to 2700, so that there is
        // somebody to strike throughout the 3000 frames.
        if (frame % 300 == 0) test.dummy({863, 190}, TEAM_PLAYER);
        test.game.frame();
        for (const std::string& line : wordsIn(*test.battle.mcEffectsContainer))
            ++framesShown[line];
    }
    // Without this check the loop below would pass if no line had ever been shown.
    ASSERT_FALSE(framesShown.empty());
    // Demands more than two frames for each character: a line of 40 characters has to be visible
    // for over 80 frames.
    for (const auto& [line, frames] : framesShown)
        EXPECT_GT(static_cast<float>(frames), 2 * test.game.texts.characterCount(line)) << line;
}

TEST(Stories, AreRepeatedUntilThePlayerHasReadThemToTheirEnd) {
    constexpr int LINES = 6;
    TestGame game;
    levels::registerAll(game);
    BattleHost host;
    // The player leaves in the middle of the story, then reads all of it, then comes once more.
    for (const int taps : {LINES - 1, LINES, 0}) {
        // Each round has a new battle but the same game, so whatever is remembered of the story
        // must be kept in the game. Five taps leave the sixth line unread, so the second round
        // tells it again; six taps finish it, and the third round shows nothing.
        GameEngine battle(game, game.stage, roadWithScript("level5"), host);
        game.run(60);
        EXPECT_EQ(game.stage.find("tap to go on") != nullptr, taps > 0);
        for (int tap = 0; tap < taps; ++tap) {
            game.run(60);
            game.tap(SCREEN_CENTRE);
        }
        game.run(30);
    }
}

/// These openings take half a minute in which the player can do nothing else, so nobody has to see
/// one twice to its end. Only that of the pirates' island is repeated until its first battle is
/// won.
TEST(LongOpenings, AreRepeatedUntilTheyWereSeenToTheirEnd) {
    NewGame game;
    BattleHost host;
    for (const auto& [level, isToldOnce] : {std::pair{"newOne5", true}, {"islendT1", false}}) {
        const auto isToldInABattle = [&, name = level](bool isReadToItsEnd) {
            GameEngine battle(game, game.stage, setupOfLevel(game, name), host);
            bool isTold = false;
            // Looks every 30 frames, for 4500 frames if the opening is to be read and for 1500 if
            // not. In the second case nothing is tapped, so the opening can't reach its end.
            const int turns = isReadToItsEnd ? 150 : 50;
            for (int turn = 0; turn < turns; ++turn) {
                game.run(30);
                if (!game.stage.find("tap to go on")) continue;
                isTold = true;
                if (isReadToItsEnd) game.tap(SCREEN_CENTRE);
            }
            return isTold;
        };
        EXPECT_TRUE(isToldInABattle(false)) << level;
        EXPECT_TRUE(isToldInABattle(true)) << level;
        // The third battle shows whether the second one's reading was remembered: "newOne5" stays
        // silent, while "islendT1" is told again because no battle has been won yet.
        EXPECT_EQ(isToldInABattle(false), !isToldOnce) << level;
    }
}

}  // namespace
}  // namespace ravel
