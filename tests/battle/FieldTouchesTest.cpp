/*
 * Exercises what fingers and the mouse wheel do on the battlefield: who hears a captured finger,
 * and what a tap, a slide or a wheel turn does to towers, warriors, heroes, waves and the zoom.
 * CapturedFinger starts with finger 1 held by a scope and records the phases it hears. Crowd sets
 * up a battle whose targets stand apart, turns their names into points, and sums up what a touch
 * has caused in a short text. Cases get a fresh Crowd, because a touch leaves selections, menus
 * and movement behind.
 */
#include <gmock/gmock.h>

#include "battle/FieldTouches.h"
#include "battle/Waves.h"
#include "battle/commands/PhoneShow.h"
#include "battle/heroes/HeroManager.h"
#include "battle/hud/CutScene.h"
#include "battle/towers/TowerMenu.h"
#include "battle/towers/TowerRally.h"
#include "battle/units/CreateFriend.h"
#include "services/events/BattleEvents.h"
#include "support/TestBattle.h"

namespace ravel {
namespace {

using Phase = Touch::Phase;

// Finger 1 is already down and captured when a test begins. The list of heard phases starts after
// the capture, so the Began of the constructor is not in it, and touchesOfField counts the touches
// that begin on the relay of the zoom.
struct CapturedFinger : testing::Test, TestBattle {
    CapturedFinger() {
        zoom.relay.connect([this](const Touch& touch) {
            if (touch.isBegan()) ++touchesOfField;
        });
        game.stage.touch(Phase::Began, 1, SCREEN_CENTRE);
        EXPECT_TRUE(capture(1));
    }

    bool capture(int id) {
        return zoom.capture(dragScope, id,
                            [this](const Touch& touch) { heard.push_back(touch.phase); });
    }
    bool tapReachesField() {
        const int before = touchesOfField;
        game.tap(SCREEN_CENTRE);
        return touchesOfField > before;
    }

    PinchZoom& zoom = battle.touches().zoom;
    Scope dragScope{battle.scope};
    std::vector<Phase> heard;
    int touchesOfField = 0;
};

TEST_F(CapturedFinger, IsTheOnlyFingerHeardEvenOverAButton) {
    game.stage.touch(Phase::Began, 2, {300, 300});
    EXPECT_FALSE(capture(2));
    game.stage.touch(Phase::Ended, 2, {300, 300});
    EXPECT_FALSE(tapReachesField());

    // The area swallows touches exactly where finger 1 moves and lifts, yet both phases must still
    // reach the capture.
    battle.mcTopMenuLevel->addAt<TouchArea>({200, 200}, 50.F)->swallowTouches();
    game.stage.touch(Phase::Moved, 1, {200, 200});
    game.stage.touch(Phase::Ended, 1, {200, 200});
    EXPECT_EQ(heard, (std::vector{Phase::Moved, Phase::Ended}));
    // Lifting the finger has ended the capture, and a finger that is no longer down cannot be
    // captured again.
    EXPECT_FALSE(capture(1));
    EXPECT_TRUE(tapReachesField());
}

TEST_F(CapturedFinger, IsReleasedWhenItsScopeEnds) {
    dragScope.end();
    EXPECT_TRUE(tapReachesField());
    game.stage.touch(Phase::Ended, 1, SCREEN_CENTRE);
    // Ending the scope is silent: it sends no Cancelled, and the Ended that follows finds no
    // listener.
    EXPECT_TRUE(heard.empty());
}

TEST_F(CapturedFinger, IsCancelledWhenSomethingCoversTheBattle) {
    battle.showPauseMenu();
    EXPECT_EQ(heard, std::vector{Phase::Cancelled});
    // The same finger can begin anew and be captured again. The phone shake then cancels this
    // second capture, and the Ended after it adds nothing, so two entries remain.
    game.stage.touch(Phase::Began, 1, SCREEN_CENTRE);
    EXPECT_TRUE(capture(1));
    shakeThemOut(battle, 1);
    EXPECT_EQ(heard, (std::vector{Phase::Cancelled, Phase::Cancelled}));
    game.stage.touch(Phase::Ended, 1, SCREEN_CENTRE);
    EXPECT_EQ(heard.size(), 2);
}

TEST(FieldTouches, TheFieldMovesUntilAGlideHasArrivedEvenInSlowMotion) {
    TestBattle test;
    PinchZoom& zoom = test.battle.touches().zoom;
    test.battle.setSpeed(Speed::Slow);
    const Handle glide = zoom.glideTo(test.battle.scope, {300, 300}, 2, ticks(10));
    // runUntil gives the number of ticks, or a negative number if the condition is not met in
    // time. A result above 0 thus means both that the field was moving at first and that it came
    // to rest.
    EXPECT_GT(test.runUntil([&] { return !zoom.isMoving(); }), 0);
    EXPECT_FALSE(glide.isActive());
}

// ---- what a touch on the field does

BattleSetup withTwoHeroes() {
    BattleSetup setup = straightRoad({3, {{{ORC, 1}}}});
    setup.magicCards = {{"MassPoison", CardKind::Magic}};
    setup.heroes = {{.name = "Hero1", .type = 1001}, {.name = "Hero2", .type = 1002}};
    setup.selectedHeros = {"Hero1", "Hero2"};
    return setup;
}

/// A battle in which the tower, its warrior, both heroes and an enemy stand apart from each other.
struct Crowd : TestBattle {
    Crowd() : TestBattle(withTwoHeroes()) {
        tower.grade({game.cardDefinitions, {"Knight"}}, 1);
        game.run(150);
        for (const auto& [hero, post] :
             {std::pair(&first, Vec2{250, 620}), {&second, {800, 620}}}) {
            hero->man().setPosition(post);
            // The post is moved along with the hero; a hero who walked back to an old post would
            // be reported as going somewhere.
            hero->man().pointToStay = post;
        }
        game.run(30);
    }

    // The units and the tower are looked up in the battle and converted from field to screen; any
    // other name must belong to a node that is on the stage at this moment. The point has to be
    // asked for again after the field has moved or zoomed.
    Vec2 pointOf(std::string_view target) {
        if (target == "warrior") return onScreen(tower.warriors()[0]->hartPoint());
        if (target == "tower") return onScreen(tower.tapBox().centre());
        if (target == "hero") return onScreen(second.man().hartPoint());
        if (target == "enemy") return onScreen(enemy.hartPoint());
        if (target == "ground") return onScreen({700, 200});
        return game.stage.find(target)->localToContent({});
    }
    /// Touches the target, moves the finger by `slide`, lifts it, and returns what this has caused.
    std::string touchAndReport(std::string_view target, Vec2 slide) {
        return touchAndReportAt(pointOf(target), slide);
    }
    // Puts the open menus and the selected hero first and then who moves. A hero's name has no
    // space behind it, so "Hero2" alone means that he is selected and nobody went, while "first
    // goes " alone also means that no hero is selected any more.
    std::string touchAndReportAt(Vec2 place, Vec2 slide = {}) {
        const Vec2 rallyBefore = *tower.moveToPoint;
        const Vec2 firstBefore = first.man().position(), secondBefore = second.man().position();
        game.stage.touch(Phase::Began, 0, place);
        if (slide != Vec2{}) game.stage.touch(Phase::Moved, 0, place + slide);
        game.stage.touch(Phase::Ended, 0, place + slide);
        game.run(10);
        std::string report = whatIsOpen();
        if (*tower.moveToPoint != rallyBefore) report += "warriors go ";
        if (first.man().position() != firstBefore) report += "first goes ";
        if (second.man().position() != secondBefore) report += "second goes ";
        return report;
    }
    /// Returns which menus are open and who is selected.
    std::string whatIsOpen() const {
        std::string open;
        if (tower.menu().isMenuShowed()) open += "menu ";
        if (tower.rally().isOn()) open += "rally ";
        if (game.stage.find("enemys")) open += "list ";
        if (const Hero* hero = battle.heroes().selected()) open += hero->name();
        return open;
    }
    Vec2 onScreen(Vec2 place) const { return battle.subBackModel->localToContent(place); }

    Tower& tower = *battle.towerArray()[0];
    Hero& first = *battle.heroes().getHeroByName("Hero1");
    Hero& second = *battle.heroes().getHeroByName("Hero2");
    GameUnit& enemy = dummy({300, 200});
};

TEST(FieldTouches, ActOnWhatTheyBeginOnAndElseMoveTheSelectedHero) {
    struct Outcome {
        const char *ofTap, *ofDrag;
    };
    // Holds the results of a tap and of a drag. An enemy counts like bare ground: touching it does
    // nothing unless a hero is selected, who then goes there. On the wave button a drag does
    // nothing, and neither kind of touch takes Hero1's selection away.
    const struct {
        const char* target;
        Outcome ifNobodyIsSelected, ifHero1IsSelected;
    } cases[]{
        {"warrior", {"rally ", "warriors go "}, {"rally ", "warriors go "}},
        {"tower", {"menu ", "warriors go "}, {"menu ", "warriors go "}},
        {"hero", {"Hero2", "second goes "}, {"Hero2", "second goes "}},
        {"icon Hero2", {"Hero2", "second goes "}, {"Hero2", "second goes "}},
        {"enemy", {"", ""}, {"first goes ", "first goes "}},
        {"ground", {"", ""}, {"first goes ", "first goes "}},
        {"wave 1", {"list ", ""}, {"list Hero1", "Hero1"}},
    };
    for (const auto& [target, ifNobodyIsSelected, ifHero1IsSelected] : cases) {
        for (const bool isSelected : {false, true}) {
            const Outcome& outcome = isSelected ? ifHero1IsSelected : ifNobodyIsSelected;
            for (const Vec2 slide : {Vec2{}, Vec2{25, 0}, Vec2{120, 90}}) {
                // Of the three slides, {0, 0} and {25, 0} count as taps and {120, 90} as a drag,
                // so a finger that strays by 25 must still tap.
                const bool isTap = slide.y == 0;
                Crowd crowd;
                if (isSelected) crowd.tapOn("icon Hero1");
                EXPECT_EQ(crowd.touchAndReport(target, slide),
                          isTap ? outcome.ofTap : outcome.ofDrag)
                    << target << ", slid by " << slide.x << (isSelected ? ", Hero1 selected" : "");
            }
        }
    }
}

TEST(FieldTouches, AreTapsThoughAThumbThatRollsMovesTheField) {
    const std::pair<const char*, const char*> cases[]{
        {"tower", "menu "}, {"warrior", "rally "}, {"ground", "first goes "}};
    for (const auto& [target, expected] : cases) {
        Crowd crowd;
        if (target == std::string("ground")) crowd.tapOn("icon Hero1");
        const Vec2 place = crowd.battle.touches().getScalePoint(crowd.pointOf(target));
        crowd.battle.touches().zoom.lookAt(place, 2);
        EXPECT_EQ(crowd.touchAndReport(target, {15, -10}), expected) << target;
    }
}

/// A player who zooms in may find a button under the pointer, and then wants to zoom out again.
TEST(FieldTouches, LeaveTheWheelToTheFieldOverEveryButton) {
    Crowd crowd;
    crowd.tower.menu().showMenu();
    crowd.game.run(30);
    const float& fieldScale = crowd.battle.subBackModel->xScale;
    for (const char* button :
         {"Knight", "icon Hero1", "MassPoison", "timeContriller/Pause", "wave 1"}) {
        for (const float notches : {3.F, -3.F}) {
            const float before = fieldScale;
            crowd.game.stage.wheel({crowd.pointOf(button), notches});
            crowd.game.run(1);
            EXPECT_EQ(fieldScale > before, notches > 0) << button;
            // The line above would also hold for notches of -3 if the scale had not changed at
            // all.
            EXPECT_NE(fieldScale, before) << button;
        }
    }
    EXPECT_TRUE(crowd.tower.menu().isOpen());
}

TEST(FieldTouches, DistinguishAnEnemyFromTheWarriorWhomHeFights) {
    for (const Vec2 toEnemy : {Vec2{-20, 0}, {20, 0}}) {
        Crowd crowd;
        const GameUnit& warrior = *crowd.tower.warriors()[0];
        const Vec2 heartOfWarrior = warrior.hartPoint();
        crowd.enemy.setPosition(warrior.position() + toEnemy);
        crowd.tapOn("icon Hero1");
        EXPECT_EQ(crowd.touchAndReport("enemy", {}), "first goes ");
        crowd.tapOn("icon Hero1");
        // With the enemy 20 to the left this is 10 to the right of the warrior's heart, and the
        // other way round.
        const Vec2 farSideOfWarrior = heartOfWarrior - toEnemy / 2;
        crowd.game.tap(crowd.onScreen(farSideOfWarrior));
        EXPECT_TRUE(crowd.tower.rally().isOn());
        EXPECT_FALSE(crowd.battle.heroes().selected());
    }
}

TEST(FieldTouches, SendASelectedHeroEvenOntoAWarriorsEdgeOrAUnitHeSummoned) {
    constexpr float BLADE = -24, SHIELD = 24;  // of a warrior, from his heart
    constexpr float SUMMONED_UNIT = 0;
    for (const bool isSelected : {false, true}) {
        for (const float aside : {BLADE, SHIELD, SUMMONED_UNIT}) {
            // An offset of 0 is no place beside a warrior but marks the case of the summoned unit.
            const bool isSummoned = aside == SUMMONED_UNIT;
            Crowd crowd;
            const GameUnit& summoned =
                *createFriend(crowd.second.man(), {.type = KNIGHT, .position = Vec2{600, 200}});
            if (isSelected) crowd.tapOn("icon Hero2");
            const GameUnit& warrior = *crowd.tower.warriors()[0];
            // Multiplied by the side he faces, so for a warrior with a leftOrRight of -1 the blade
            // lies at +24 instead of -24.
            const Vec2 beside =
                warrior.hartPoint() + Vec2{aside * static_cast<float>(warrior.leftOrRight()), 0};
            const Vec2 place = isSummoned ? summoned.hartPoint() : beside;
            const std::string ifNobodyIsSelected = isSummoned ? "Hero2" : "rally ";
            // At 24 from the heart a tap sends the selected hero, though the same tap opens the
            // rally when nobody is selected. A summoned unit stands for its owner, so touching it
            // selects Hero2.
            EXPECT_EQ(crowd.touchAndReportAt(crowd.onScreen(place)),
                      isSelected ? "second goes " : ifNobodyIsSelected);
        }
    }
}

TEST(FieldTouches, SelectAnotherHeroWhereverHisFigureIsTouched) {
    for (const Vec2 aside : {Vec2{-30, 0}, {30, 0}, {0, -30}, {0, 30}}) {
        Crowd crowd;
        crowd.tapOn("icon Hero1");
        // Here the whole figure counts, 30 to each side of the heart, even though Hero1 could have
        // been sent there.
        EXPECT_EQ(crowd.touchAndReportAt(crowd.pointOf("hero") + aside), "Hero2")
            << aside.x << aside.y;
    }
}

TEST(FieldTouches, OpenTheRingOfTheTowerWhoseUpgradeMarkerIsTapped) {
    for (const bool isSelected : {false, true}) {
        Crowd crowd;
        // The marker has to be on the stage before it can be touched, hence enough money for an
        // upgrade and some ticks for it to appear.
        crowd.battle.setMoney(10'000);
        crowd.game.run(15);
        if (isSelected) crowd.tapOn("icon Hero1");
        // The tower's warrior stands under the marker, too.
        crowd.tower.warriors()[0]->setPosition(crowd.tower.menu().markerBox().centre());
        EXPECT_THAT(crowd.touchAndReport("upgrade marker", {5, 4}), testing::StartsWith("menu "));
        EXPECT_FALSE(crowd.tower.rally().isOn());
        EXPECT_FALSE(crowd.battle.heroes().selected());
    }
}

TEST(FieldTouches, LeaveNoMenuOpenAndNobodySelectedWhenASceneBegins) {
    const auto showBars = [](GameEngine& battle) { battle.cutScene().addRect(); };
    const auto shakePhone = [](GameEngine& battle) { shakeThemOut(battle, 1); };
    for (void (*begin)(GameEngine&) : {+showBars, +shakePhone}) {
        for (const char* target : {"tower", "warrior", "hero", "wave 1"}) {
            Crowd crowd;
            crowd.touchAndReport(target, {});
            // Without this the check after the scene could pass because nothing had opened at all.
            EXPECT_NE(crowd.whatIsOpen(), "") << target;
            begin(crowd.battle);
            crowd.game.run(10);
            EXPECT_EQ(crowd.whatIsOpen(), "") << target;
        }
    }
}

TEST(FieldTouches, SendNobodyWhenRepeatedOnAButtonAndCallOneWaveAtATime) {
    for (const char* button : {"wave 1", "timeContriller/Play", "MassPoison"}) {
        for (const int framesBetweenTaps : {6, 12}) {
            SCOPED_TRACE(button + (" every " + std::to_string(framesBetweenTaps)));
            Crowd crowd;
            const bool callsWaves = button != std::string("MassPoison");
            if (!callsWaves) {
                // This wave starts before the listener is added, so it is not counted.
                crowd.battle.waves().startNextWave();
                crowd.game.run(60);
            }
            int waves = 0;
            crowd.game.observer.addEventListener(crowd.game.scope, START_WAVE,
                                                 [&waves](const WaveStart&) { ++waves; });
            const Vec2 place = crowd.pointOf(button);
            crowd.tapOn("icon Hero1");
            for (int frame = 0; frame < 240; frame += framesBetweenTaps) {
                // 36 is a multiple of both 6 and 12, so this runs once per case, after 6 or 3
                // taps, which together may call a single wave.
                if (frame == 36) EXPECT_EQ(waves, callsWaves ? 1 : 0);
                crowd.game.tap(place);
                crowd.game.run(framesBetweenTaps);
            }
            EXPECT_EQ(waves > 1, callsWaves) << "after a while further taps mean the next wave";
            // A tap that fell through the button would have sent Hero1 there and ended his
            // selection.
            EXPECT_EQ(crowd.battle.heroes().selected(), &crowd.first);
            EXPECT_FALSE(crowd.game.stage.find("moveToAnimation"));
        }
    }
}

}  // namespace
}  // namespace ravel
