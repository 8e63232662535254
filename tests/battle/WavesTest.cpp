/*
 * Plays waves on one or two roads and checks when enemies appear, when the next wave may be
 * called, what an early call pays and how the battle ends or resumes. Times are counted in ticks,
 * and spawning goes by slots of 40. Most setups come from `twoRoads`; a test starts the first
 * wave, waits until `currentWave()` says 2, and then looks at the pause or calls again. The later
 * tests deal with the icons that call a wave and with snapshots taken as waves begin.
 */
#include "battle/FieldTouches.h"
#include "battle/StateSaver.h"
#include "battle/Waves.h"
#include "battle/hud/CutScene.h"
#include "battle/hud/TimeController.h"
#include "battle/towers/Tower.h"
#include "services/events/BattleEvents.h"
#include "services/state/GameData.h"
#include "support/TestBattle.h"

namespace ravel {
namespace {

BattleSetup twoRoads(WaveTable waves) {
    BattleSetup setup = straightRoad(std::move(waves));
    Road second = setup.field.roads[0];
    for (Vec2& point : second) point.y = 650;
    setup.field.roads.push_back(second);
    setup.balance.monstersTotal = 100;
    return setup;
}

// A wave lists its groups road by road, each with a type and a count. Type 0 stands for empty
// slots.
const Wave ONE_ORC_ON_EACH_ROAD{{{ORC, 1}}, {{ORC, 1}}};

TEST(Waves, RoadsSpawnInTheSameSlotsAndAWaveEndsOneSlotAfterItsLastEnemy) {
    TestBattle test(twoRoads({{{{ORC, 1}, {0, 2}, {ORC, 1}}, {{ORC, 2}}}, ONE_ORC_ON_EACH_ROAD}));
    constexpr int TICKS_BEFORE = 2000;
    test.game.run(TICKS_BEFORE);
    ASSERT_FALSE(test.battle.waves().isWaveGoTime()) << "the first wave waits to be called";

    using TickAndRoad = std::pair<int, int>;
    std::vector<TickAndRoad> spawned;
    test.game.observer.addEventListener(test.battle.scope, ENEMY_CREATED, [&](GameUnit& unit) {
        // The listener runs inside a tick that `tickCount()` doesn't include yet, hence the 1.
        const int tick = test.battle.tickCount() + 1 - TICKS_BEFORE;
        spawned.emplace_back(tick, unit.pointToGo->line());
    });
    test.battle.waves().startNextWave();
    // The last orc comes at tick 160 and the wave ends a slot of 40 later. On the first road, the
    // gap of two leaves ticks 80 and 120 empty.
    EXPECT_EQ(test.runUntil([&] { return test.battle.waves().currentWave() == 2; }), 200);
    EXPECT_EQ(spawned, (std::vector<TickAndRoad>{{40, 1}, {40, 2}, {80, 2}, {160, 1}}));
    EXPECT_EQ(test.battle.money(), START_MONEY);
    EXPECT_EQ(test.runUntil([&] { return test.battle.waves().isWaveGoTime(); }), 1800);
    // The score counts the 200 + 1800 ticks since the call, one point per 30, which makes 66. The
    // 2000 ticks of waiting before it add nothing.
    EXPECT_EQ(test.game.data.score, 2000 / 30);
}

TEST(Waves, AnEarlyCallPaysForEachRoadThatBeginsWithAnEnemy) {
    struct Case {
        Wave secondWave;
        int ticksLeft, gameMode, coins;
    };
    // In mode 1 a road pays one coin per 60 full ticks left: 1799 / 60 gives 29, twice 58, and 59
    // ticks give 0. A road that begins with a gap pays nothing, so 1800 ticks bring 30 instead of
    // 60. In the last case the first road is empty and the third doesn't exist on this field,
    // which leaves 600 / 60 = 10.
    for (const Case& c :
         {Case{ONE_ORC_ON_EACH_ROAD, 1799, 1, 58}, Case{ONE_ORC_ON_EACH_ROAD, 1799, 2, 44},
          Case{ONE_ORC_ON_EACH_ROAD, 59, 1, 0}, Case{{{{0, 1}, {ORC, 1}}, {{ORC, 1}}}, 1800, 1, 30},
          Case{{{}, {{ORC, 1}}, {{ORC, 1}}}, 600, 1, 10}}) {
        BattleSetup setup = twoRoads({ONE_ORC_ON_EACH_ROAD, c.secondWave});
        setup.gameMode = c.gameMode;
        TestBattle test(setup);
        Waves& waves = test.battle.waves();
        waves.startNextWave();
        test.runUntil([&] { return waves.currentWave() == 2; });
        waves.waveTimer = c.ticksLeft;
        waves.startNextWave();
        EXPECT_EQ(test.battle.money() - START_MONEY, c.coins);
    }
}

TEST(Waves, TheSumForAnEarlyCallStaysAtItsButtonWhileTheFieldMoves) {
    TestBattle test(twoRoads({ONE_ORC_ON_EACH_ROAD, ONE_ORC_ON_EACH_ROAD}));
    Waves& waves = test.battle.waves();
    waves.startNextWave();
    test.runUntil([&] { return waves.currentWave() == 2; });
    waves.startNextWave();
    // The sum has just been added, so it is the last child; it has to be fetched before anything
    // else joins the container.
    const Ref<Node> sum = test.battle.mcMenuContainer->children().back();
    test.battle.touches().zoom.lookAt({300, 300}, 1.5F);
    test.game.run(20);
    // The label must still be visible after these 20 ticks, or comparing its place would mean
    // little.
    EXPECT_GT(sum->opacity(), 0);
    EXPECT_NEAR(sum->localToContent({}).x, test.battle.timeController().getAttackPosition().x, 1);
}

TEST(Waves, EndTheBattleWhenNobodyIsLeftOnTheEnemysSide) {
    TestBattle test;
    constexpr int FOE_OF_ALL = 1500;  // a team that is the enemy of all others
    test.battle.waves().startNextWave();
    ASSERT_GE(test.runUntil([&] { return test.battle.waves().currentWave() == 2; }), 0);
    ASSERT_FALSE(test.battle.manArray().empty());
    GameUnit& orc = *test.battle.manArray().front();
    test.game.run(60);
    EXPECT_FALSE(test.battle.isGameOwer());
    // The orc is still alive and on the field, but no longer on the enemy's team. The battle must
    // go by the team and not by whether any unit is left.
    orc.team.set(&test, FOE_OF_ALL);
    test.game.run(2);
    EXPECT_TRUE(test.battle.isGameOwer());
}

TEST(Waves, FollowAtOnceInSurvivalAndPayNothingForThat) {
    BattleSetup setup = twoRoads({ONE_ORC_ON_EACH_ROAD, ONE_ORC_ON_EACH_ROAD});
    setup.rules.isSurvival = true;
    TestBattle test(setup);
    test.battle.waves().startNextWave();
    test.runUntil([&] { return test.battle.waves().currentWave() == 2; });
    EXPECT_TRUE(test.battle.waves().isWaveGoTime());
    EXPECT_EQ(test.battle.money(), START_MONEY);
}

TEST(Waves, ABattleThatStartsAtALaterWavePaysForTheSkippedOnes) {
    BattleSetup setup =
        twoRoads({{{{ORC, 3}, {0, 2}, {ORC, 2}}, {}}, ONE_ORC_ON_EACH_ROAD, ONE_ORC_ON_EACH_ROAD});
    setup.startWave = 3;
    TestBattle test(setup);
    // The first wave has 3 + 2 orcs, its gap not counted, and the second has 2, which makes 7.
    // Roads that begin with an enemy number 1 in the first wave and 2 in the second, hence 3 * 15.
    const double forSkippedEnemies = 7 * test.game.roster.getData(ORC).coinsCount;
    const double forSkippedRoads = 3 * 15;
    EXPECT_EQ(test.battle.money(), START_MONEY + forSkippedEnemies + forSkippedRoads);
}

TEST(Waves, AnUnknownUnitTypeIsLoggedAndItsSlotsStayEmpty) {
    constexpr int NOBODY = 9999;
    Platform platform = testPlatform();
    std::vector<std::string> errors;
    platform.logSink = [&errors](Log::Level level, const std::string& text) {
        if (level == Log::Level::Error) errors.push_back(text);
    };
    // Starting at wave 2 also goes through the skipped wave with the unknown type. Either way
    // there must be one message, though the type occurs in both waves.
    for (const int startWave : {1, 2}) {
        errors.clear();
        TestGame game(platform);
        BattleHost host;
        const Wave wave{{{ORC, 1}, {NOBODY, 2}, {ORC, 1}}};
        BattleSetup setup = straightRoad({wave, wave});
        setup.startWave = startWave;
        GameEngine battle(game, game.stage, setup, host);
        std::vector<int> spawned;
        game.observer.addEventListener(battle.scope, ENEMY_CREATED, [&](GameUnit&) {
            spawned.push_back(battle.tickCount() + 1);
        });
        battle.waves().startNextWave();
        game.run(200);
        // The two unknown units keep their slots at 80 and 120, so the second orc still comes at
        // 160.
        EXPECT_EQ(spawned, (std::vector{40, 160}));
        ASSERT_EQ(errors.size(), 1);
        EXPECT_NE(errors[0].find("9999"), std::string::npos);
    }
}

TEST(Waves, OnlyTheSecondTapOnTheSameIconCallsTheWave) {
    TestBattle test(twoRoads({ONE_ORC_ON_EACH_ROAD}));
    for (int tap = 0; tap < 2; ++tap) test.tapOn("wave 1");
    EXPECT_FALSE(test.battle.waves().isWaveGoTime()) << "the player can't have seen the icon yet";
    test.game.run(Taps::NOTICE + 1);
    // Each of these taps is on another icon than the one before, so they only open lists. A tap on
    // the empty field then closes the list and forgets the icon, which is why the next tap on
    // "wave 1" counts as a first one again.
    for (const char* icon : {"wave 1", "wave 2", "wave 1"}) test.tapOn(icon);
    const auto isListOfEnemiesShown = [&] { return test.game.stage.find("enemys") != nullptr; };
    EXPECT_TRUE(isListOfEnemiesShown());
    test.game.tap({800, 200});
    EXPECT_FALSE(isListOfEnemiesShown());
    test.tapOn("wave 1");

    // The scene is opened again while it is still closing; the earlier closing must not make the
    // icons usable during the second scene.
    test.battle.cutScene().addRect();
    test.battle.cutScene().hideRect();
    test.battle.cutScene().addRect();
    test.game.run(40);
    test.tapOn("wave 1");
    EXPECT_FALSE(test.battle.waves().isWaveGoTime());
    test.battle.cutScene().hideRect();
    test.game.run(31);
    test.tapOn("wave 1");
    EXPECT_FALSE(test.battle.waves().isWaveGoTime()) << "the scene has closed the list";
    test.tapOn("wave 1");
    EXPECT_TRUE(test.battle.waves().isWaveGoTime());
    EXPECT_FALSE(test.tapOn("wave 2"));
}

TEST(Waves, TheirIconsLieOnTheirRoadsAndClearOfTheHeroes) {
    BattleSetup setup = twoRoads({ONE_ORC_ON_EACH_ROAD});
    // Both coordinates come from the old x, so x - y is 340 at every point of this road, wherever
    // along it the icon is placed.
    for (Vec2& point : setup.field.roads[0]) point = {point.x + 300, point.x - 40};
    for (Vec2& point : setup.field.roads[1]) point.y = 100;
    TestBattle test(setup);
    const Vec2 onSlantedRoad = test.game.stage.find("wave 1")->position();
    EXPECT_NEAR(onSlantedRoad.x - onSlantedRoad.y, 340, 1);
    const Vec2 besideHeroes = test.game.stage.find("wave 2")->position();
    EXPECT_NEAR(besideHeroes.y, 100, 45);
    EXPECT_GT(besideHeroes.x, 260);
}

TEST(Snapshots, ABattleCanBeResumedFromTheBeginningOfAWave) {
    // The folder is declared before the game and so outlives it.
    const TempFolder documents;
    TestGame game(testPlatform(documents.path));
    BattleHost host;
    {
        BattleSetup setup =
            twoRoads({ONE_ORC_ON_EACH_ROAD, ONE_ORC_ON_EACH_ROAD, ONE_ORC_ON_EACH_ROAD});
        setup.field.spots.push_back({700, 330});
        GameEngine battle(game, game.stage, setup, host);
        StateSaver snapshots(battle);
        battle.waves().startNextWave();
        game.run(100);
        battle.towerArray()[1]->setLevel({game.cardDefinitions, {"Elf"}}, 2);
        battle.towerArray()[1]->rallyAt({650, 300});
        battle.setMoney(17);
        // With no ticks left, the early call pays nothing, and the snapshot of wave 2 holds
        // exactly 17 coins.
        battle.waves().waveTimer = 0;
        battle.waves().startNextWave();
        EXPECT_EQ(snapshots.getSaveNumbers(), (std::vector{1, 2}));
        snapshots.loadSave(2);
        // There is no snapshot 3, so this call must leave the battle chosen by the one before
        // untouched.
        snapshots.loadSave(3);
    }
    GameEngine battle(game, game.stage, *game.nextBattle, host);
    const StateSaver snapshots(battle);
    EXPECT_EQ(battle.waves().currentWave(), 2);
    EXPECT_EQ(battle.money(), 17);
    EXPECT_TRUE(battle.towerArray()[0]->isStartTower());
    ASSERT_FALSE(battle.towerArray()[1]->isStartTower());
    // Levels are passed to `setLevel` counting from 0 but read from the card counting from 1, so 2
    // comes back as 3.
    EXPECT_EQ(battle.towerArray()[1]->card()->currentLevel, 3);
    EXPECT_EQ(battle.towerArray()[1]->moveToPoint, (Vec2{650, 300}));

    battle.decide(false);
    game.run(2);
    // After a defeat, the next battle starts from the first wave, not from the snapshot that was
    // resumed.
    EXPECT_EQ(game.nextBattle->startWave, 1);
}

}  // namespace
}  // namespace ravel
