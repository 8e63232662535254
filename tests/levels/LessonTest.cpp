// The first battles, played by those who do what they are shown and by those who don't.
#include <gmock/gmock.h>

#include "battle/FieldTouches.h"
#include "battle/heroes/Hero.h"
#include "battle/heroes/HeroManager.h"
#include "battle/towers/Tower.h"
#include "battle/towers/TowerMenu.h"
#include "levels/Lesson.h"
#include "levels/Pupil.h"
#include "model/cards/CardManager.h"
#include "model/heroes/HeroDataManager.h"
#include "model/levels/BattleSetup.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

constexpr const char* LESSONS[]{"level1", "level2", "level3"};

TEST(Lessons, LeadAPupilFromTheFirstTowerToTheWin) {
    NewGame game;
    BattleHost host;
    for (const std::string level : LESSONS) {
        GameEngine battle(game, game.stage, lesson(game, level), host);
        Pupil pupil{game, battle};
        EXPECT_TRUE(pupil.playUntil([&] { return battle.result().has_value(); }));
        // Only in the first is he taught enough to win without a thought of his own.
        if (level == "level1") EXPECT_TRUE(battle.result()->isWon);
    }
    EXPECT_THAT(game.data.HelpShowerArray,
                testing::ElementsAre("HELP_FIRST_LEVEL", "HELP_RIVER_LEVEL", "HELP_GIVE_RABITS"));
    EXPECT_EQ(game.cards.getMagicCardsArray().size(), 1);
    // The last step of the scene, that of the talk between the waves, and that after the cast.
    EXPECT_THAT(game.data.strings,
                testing::IsSupersetOf({"24_win", "37_start_wave", "54_knight_hiden"}));
}

TEST(Lessons, ComeAgainWithTheGiftThatWasGivenIfTheBattleIsBegunAnew) {
    NewGame game;
    BattleHost host;
    const auto hasCard = [&] { return game.cards.getMagicCardsArray().size() == 1; };
    const auto isTaught = [&] { return game.data.isHelpShown("HELP_GIVE_RABITS"); };
    {
        GameEngine battle(game, game.stage, lesson(game, "level3"), host);
        ASSERT_TRUE((Pupil{game, battle}.playUntil(hasCard)));
    }
    EXPECT_FALSE(isTaught());
    GameEngine battle(game, game.stage, lesson(game, "level3"), host);
    EXPECT_TRUE((Pupil{game, battle}.playUntil(isTaught)));
    EXPECT_TRUE(hasCard());
}

TEST(Lessons, WaitForThePlayerWhenTheHeroRunsOffByHimself) {
    NewGame game;
    BattleHost host;
    GameEngine battle(game, game.stage, lesson(game), host);
    Pupil pupil{game, battle};
    Hero* fanfare = nullptr;
    ASSERT_TRUE(pupil.playUntil([&] { return fanfare = battle.heroes().getHeroByName("Hero1"); }));
    game.run(150);
    ASSERT_TRUE(game.stage.find("hand"));
    GameUnit& hero = fanfare->man();
    hero.setPosition(hero.position() + Vec2{0, 80});
    game.run(10);
    const auto isTaught = [&] { return game.data.isHelpShown("HELP_FIRST_LEVEL"); };
    EXPECT_FALSE(isTaught());
    EXPECT_TRUE(pupil.playUntil(isTaught, 1000));
}

TEST(Lessons, PraiseNobodyForAKnightWhoStrolls) {
    NewGame game;
    BattleHost host;
    GameEngine battle(game, game.stage, lesson(game, "level2"), host);
    const auto isTaught = [&] { return game.data.isHelpShown("HELP_RIVER_LEVEL"); };
    game.run(6000);
    ASSERT_TRUE(game.stage.find("hand"));
    for (GameUnit* man : battle.manArray()) man->setPosition(man->position() + Vec2{0, 30});
    game.run(200);
    EXPECT_FALSE(isTaught());
    EXPECT_TRUE((Pupil{game, battle}.playUntil(isTaught, 1000)));
}

TEST(Lessons, LetNoEnemyThroughWhileTheHelperSpeaks) {
    TestBattle test;
    const int lives = test.battle.lives();
    levels::Lesson lesson(test.battle);
    lesson.hint({"helpL1GoodDay"});
    const GameUnit& orc = test.walker(ORC, 80);
    test.game.run(1500);
    EXPECT_EQ(test.battle.lives(), lives);
    EXPECT_TRUE((Rect{0, 0, GW, GH}.contains(orc.position()))) << "he can be fought";
    lesson.hideKnight();
    test.game.run(3000);
    EXPECT_LT(test.battle.lives(), lives);
}

/// What somebody does at his worst moment. After it he does as he is told.
struct Mischief {
    const char* name;
    std::function<void(NewGame&, GameEngine&)> act;
};

void PrintTo(const Mischief& mischief, std::ostream* out) { *out << mischief.name; }

class Naughty : public testing::TestWithParam<Mischief> {};

TEST_P(Naughty, PlayerStillReachesAResultAndNothingStaysBehind) {
    NewGame game;
    BattleHost host;
    const std::size_t shown = game.stage.children().size();
    for (int moment = 10; moment < 5000; moment += moment / 2 + 100) {
        for (const std::string level : LESSONS) {
            game.data.HelpShowerArray.clear();
            {
                GameEngine battle(game, game.stage, lesson(game, level), host);
                Pupil pupil{game, battle};
                pupil.play(moment);
                GetParam().act(game, battle);
                EXPECT_TRUE(pupil.playUntil([&] { return battle.result().has_value(); }))
                    << level << " after " << moment << " frames";
            }
            EXPECT_EQ(game.stage.children().size(), shown);
        }
    }
}

INSTANTIATE_TEST_SUITE_P(
    Lessons, Naughty,
    testing::Values(Mischief{"spends everything",
                             [](NewGame&, GameEngine& battle) { battle.setMoney(0); }},
                    Mischief{"sells all towers",
                             [](NewGame&, GameEngine& battle) {
                                 for (const auto& tower : battle.towerArray()) {
                                     if (!tower->isStartTower()) tower->sellTower();
                                 }
                             }},
                    Mischief{"raises all towers",
                             [](NewGame&, GameEngine& battle) {
                                 battle.setMoney(100'000);
                                 for (const auto& tower : battle.towerArray()) {
                                     if (tower->isStartTower()) continue;
                                     if (const auto most = tower->getMaxLevel(*tower->card()))
                                         tower->grade(*tower->card(), *most);
                                 }
                             }},
                    Mischief{"closes the ring",
                             [](NewGame&, GameEngine& battle) {
                                 for (const auto& tower : battle.towerArray())
                                     tower->menu().hideTweenMenu();
                             }},
                    Mischief{"loses the hero",
                             [](NewGame&, GameEngine& battle) {
                                 for (GameUnit* man : std::vector(battle.manArray())) {
                                     if (man->isHero) man->death();
                                 }
                             }},
                    Mischief{"hurries",
                             [](NewGame&, GameEngine& battle) {
                                 battle.setSpeed(Speed::Double);
                                 battle.waves().startNextWave();
                             }},
                    Mischief{"loses", [](NewGame&, GameEngine& battle) { battle.decide(false); }}));

TEST(Lessons, LeaveNothingBehindWhereverTheyAreLeft) {
    NewGame game;
    BattleHost host;
    const std::size_t shown = game.stage.children().size();
    const int timers = game.scope.clockOf(frames(1)).timerCount();
    for (int moment = 1; moment < 7000; moment += 331) {
        for (const std::string level : LESSONS) {
            game.data.HelpShowerArray.clear();
            {
                GameEngine battle(game, game.stage, lesson(game, level), host);
                Pupil{game, battle}.play(moment);
            }
            game.frame();
            EXPECT_EQ(game.stage.children().size(), shown) << level << " after " << moment;
            EXPECT_EQ(game.scope.clockOf(frames(1)).timerCount(), timers) << level << moment;
        }
    }
}

TEST(GuestLevel, LendsAHeroineInGearThatNeverReachesTheSave) {
    NewGame game;
    BattleHost host;
    BattleSetup setup = lesson(game, "level5");
    setup.balance.monstersTotal = 1000;
    GameEngine battle(game, game.stage, setup, host);
    Pupil pupil{game, battle};
    const auto guest = [&] { return battle.heroes().getHeroByName("Hero6"); };
    ASSERT_TRUE(pupil.playUntil([&] { return guest() != nullptr; }));
    EXPECT_EQ(battle.setup.findHero("Hero6")->items.size(), 4U);
    EXPECT_TRUE(game.cards.getHeroCardsByName("Hero6").empty());
    EXPECT_FALSE(game.heroes.isMyHero("Hero6"));
}

TEST(GuestLevel, ShowsTheWayToTheOtherRoadAndInsistsOnNothing) {
    constexpr std::size_t BETWEEN = 1;
    for (const bool isPupil : {true, false}) {
        NewGame game;
        BattleHost host;
        GameEngine battle(game, game.stage, lesson(game, "level5"), host);
        game.run(100);
        game.tap(SCREEN_CENTRE);  // the talk at its start
        Tower& tower = *battle.towerArray()[BETWEEN];
        tower.setLevel({game.cardDefinitions, {.name = "Knight"}}, 1);
        game.run(30);
        const Vec2 post = tower.moveToPoint.value();
        game.run(60);
        EXPECT_TRUE(game.stage.find("hand"));
        if (isPupil) Pupil{game, battle}.play(150);
        game.run(isPupil ? 60 : 500);
        EXPECT_FALSE(game.stage.find("hand"));
        EXPECT_TRUE(game.data.isHelpShown("HELP_2_LINES_MOVE"));
        EXPECT_GT(post.y, tower.spot.y);
        EXPECT_EQ(tower.moveToPoint->y < tower.spot.y, isPupil);
    }
}

TEST(CardHint, ShowsInBothItsLevelsHowToStopWhoIsAboutToGetThrough) {
    for (const char* script : {"level4", "2linesLevel"}) {
        BattleSetup setup = straightRoad();
        setup.rules.Elements = {script};
        setup.magicCards = {{"RabitFall", CardKind::Magic}};
        TestBattle test(setup, levels::registerAll);
        GameUnit& orc = test.walker(ORC, 40);
        test.game.run(60);
        EXPECT_FALSE(test.game.stage.find("hand")) << script;
        orc.death();
        test.walker(ORC, 80);
        test.game.run(60);
        EXPECT_TRUE(test.game.stage.find("hand")) << script;
    }
}

TEST(FirstLevel, TeachesOnlyOnce) {
    NewGame game;
    BattleHost host;
    game.data.setHelpShown("HELP_FIRST_LEVEL");
    GameEngine battle(game, game.stage, lesson(game), host);
    game.run(60);
    EXPECT_FALSE(game.stage.find("help"));
    EXPECT_FALSE(battle.towerArray()[5]->isStartTower());
    battle.waves().startNextWave();
    EXPECT_TRUE(battle.waves().isWaveGoTime());
}

}  // namespace
}  // namespace ravel
