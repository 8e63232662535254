#include <gmock/gmock.h>

#include "battle/FieldTouches.h"
#include "battle/Waves.h"
#include "battle/commands/PhoneShow.h"
#include "battle/heroes/HeroManager.h"
#include "battle/towers/TowerMenu.h"
#include "battle/towers/TowerRally.h"
#include "battle/units/CreateFriend.h"
#include "services/events/BattleEvents.h"
#include "support/TestBattle.h"

namespace ravel {
namespace {

using Phase = Touch::Phase;

struct CapturedFinger : testing::Test, TestBattle {
    CapturedFinger() {
        zoom.relay.connect([this](const Touch& touch) { relayed += touch.isBegan(); });
        game.stage.touch(Phase::Began, 1, SCREEN_CENTRE);
        EXPECT_TRUE(capture(1));
    }

    bool capture(int id) {
        return zoom.capture(drag, id, [this](const Touch& touch) { heard.push_back(touch.phase); });
    }
    bool isFieldFree() {
        const int before = relayed;
        game.tap(SCREEN_CENTRE);
        return relayed > before;
    }

    PinchZoom& zoom = battle.touches().zoom;
    Scope drag{battle.scope};
    std::vector<Phase> heard;
    int relayed = 0;
};

TEST_F(CapturedFinger, IsHeardAloneAndEvenOverAButton) {
    game.stage.touch(Phase::Began, 2, {300, 300});
    EXPECT_FALSE(capture(2));
    game.stage.touch(Phase::Ended, 2, {300, 300});
    EXPECT_FALSE(isFieldFree());

    battle.mcTopMenuLevel->addAt<TouchArea>({200, 200}, 50.F)->swallowTouches();
    game.stage.touch(Phase::Moved, 1, {200, 200});
    game.stage.touch(Phase::Ended, 1, {200, 200});
    EXPECT_EQ(heard, (std::vector{Phase::Moved, Phase::Ended}));
    EXPECT_FALSE(capture(1));
    EXPECT_TRUE(isFieldFree());
}

TEST_F(CapturedFinger, IsLetGoWithItsScope) {
    drag.end();
    EXPECT_TRUE(isFieldFree());
    game.stage.touch(Phase::Ended, 1, SCREEN_CENTRE);
    EXPECT_TRUE(heard.empty());
}

TEST_F(CapturedFinger, IsCancelledByWhatCoversTheBattle) {
    battle.showPauseMenu();
    EXPECT_EQ(heard, std::vector{Phase::Cancelled});
    game.stage.touch(Phase::Began, 1, SCREEN_CENTRE);
    EXPECT_TRUE(capture(1));
    shakeThemOut(battle, 1);
    EXPECT_EQ(heard, (std::vector{Phase::Cancelled, Phase::Cancelled}));
    game.stage.touch(Phase::Ended, 1, SCREEN_CENTRE);
    EXPECT_EQ(heard.size(), 2);
}

// ---- whose touch it is

BattleSetup withTwoHeroes() {
    BattleSetup setup = straightRoad({3, {{{ORC, 1}}}});
    setup.magicCards = {{"MassPoison", CardKind::Magic}};
    setup.heroes = {{.name = "Hero1", .type = 1001}, {.name = "Hero2", .type = 1002}};
    setup.selectedHeros = {"Hero1", "Hero2"};
    return setup;
}

/// Everybody stands apart from the others.
struct Crowd : TestBattle {
    Crowd() : TestBattle(withTwoHeroes()) {
        tower.grade({game.cardDefinitions, {"Knight"}}, 1);
        game.run(150);
        for (const auto& [hero, post] :
             {std::pair(&first, Vec2{250, 620}), {&second, {800, 620}}}) {
            hero->man().setPosition(post);
            hero->man().pointToStay = post;
        }
        game.run(30);
    }

    Vec2 placeOf(std::string_view whom) {
        if (whom == "warrior") return onScreen(tower.warriors()[0]->hartPoint());
        if (whom == "tower") return onScreen(tower.tapBox().centre());
        if (whom == "hero") return onScreen(second.man().hartPoint());
        if (whom == "enemy") return onScreen(enemy.hartPoint());
        if (whom == "ground") return onScreen({700, 200});
        return game.stage.find(whom)->localToContent({});
    }
    /// What a finger brings that comes down there and slides so far.
    std::string press(std::string_view whom, Vec2 slide) { return pressAt(placeOf(whom), slide); }
    std::string pressAt(Vec2 place, Vec2 slide = {}) {
        const Vec2 rally = *tower.moveToPoint;
        const Vec2 one = first.man().position(), two = second.man().position();
        game.stage.touch(Phase::Began, 0, place);
        if (slide != Vec2{}) game.stage.touch(Phase::Moved, 0, place + slide);
        game.stage.touch(Phase::Ended, 0, place + slide);
        game.run(10);
        std::string news;
        if (tower.menu().isMenuShowed()) news += "menu ";
        if (tower.rally().isOn()) news += "rally ";
        if (*tower.moveToPoint != rally) news += "warriors go ";
        if (first.man().position() != one) news += "first goes ";
        if (second.man().position() != two) news += "second goes ";
        if (game.stage.find("enemys")) news += "list ";
        if (const Hero* hero = battle.heroes().selected()) news += hero->name();
        return news;
    }
    Vec2 onScreen(Vec2 place) const { return battle.subBackModel->localToContent(place); }

    Tower& tower = *battle.towerArray()[0];
    Hero& first = *battle.heroes().getHeroByName("Hero1");
    Hero& second = *battle.heroes().getHeroByName("Hero2");
    GameUnit& enemy = dummy({300, 200});
};

TEST(FieldTouches, MeanWhomTheyBeginOnAndElseTheSelectedHero) {
    struct Outcome {
        const char *tap, *drag;
    };
    const struct {
        const char* whom;
        Outcome alone, selected;
    } cases[]{
        {"warrior", {"rally ", "warriors go "}, {"rally ", "warriors go "}},
        {"tower", {"menu ", "warriors go "}, {"menu ", "warriors go "}},
        {"hero", {"Hero2", "second goes "}, {"Hero2", "second goes "}},
        {"icon Hero2", {"Hero2", "second goes "}, {"Hero2", "second goes "}},
        {"enemy", {"", ""}, {"first goes ", "first goes "}},
        {"ground", {"", ""}, {"first goes ", "first goes "}},
        {"wave 1", {"list ", ""}, {"list Hero1", "Hero1"}},
    };
    for (const auto& [whom, alone, selected] : cases) {
        for (const bool isSelected : {false, true}) {
            const Outcome& expected = isSelected ? selected : alone;
            for (const Vec2 slide : {Vec2{}, Vec2{25, 0}, Vec2{120, 90}}) {
                Crowd crowd;
                if (isSelected) crowd.tapOn("icon Hero1");
                EXPECT_EQ(crowd.press(whom, slide), slide.y == 0 ? expected.tap : expected.drag)
                    << whom << ", slid by " << slide.x << (isSelected ? ", Hero1 selected" : "");
            }
        }
    }
}

TEST(FieldTouches, AreTapsThoughTheFieldMovesAlongWithAThumbThatRolls) {
    const std::pair<const char*, const char*> cases[]{
        {"tower", "menu "}, {"warrior", "rally "}, {"ground", "first goes "}};
    for (const auto& [whom, expected] : cases) {
        Crowd crowd;
        if (whom == std::string("ground")) crowd.tapOn("icon Hero1");
        const Vec2 place = crowd.battle.touches().getScalePoint(crowd.placeOf(whom));
        crowd.battle.touches().zoom.lookAt(place, 2);
        EXPECT_EQ(crowd.press(whom, {15, -10}), expected) << whom;
    }
}

/// Whoever zooms in may find one of them under the pointer, and wants to zoom out again.
TEST(FieldTouches, LeaveTheWheelToTheFieldOverEveryButton) {
    Crowd crowd;
    crowd.tower.menu().showMenu();
    crowd.game.run(30);
    const float& scale = crowd.battle.subBackModel->xScale;
    for (const char* button :
         {"Knight", "icon Hero1", "MassPoison", "timeContriller/Pause", "wave 1"}) {
        for (const float notches : {3.F, -3.F}) {
            const float before = scale;
            crowd.game.stage.wheel({crowd.placeOf(button), notches});
            crowd.game.run(1);
            EXPECT_EQ(scale > before, notches > 0) << button;
            EXPECT_NE(scale, before) << button;
        }
    }
    EXPECT_TRUE(crowd.tower.menu().isOpen());
}

TEST(FieldTouches, TellAnEnemyFromTheWarriorWhomHeFights) {
    for (const float aside : {-20.F, 20.F}) {
        Crowd crowd;
        const Vec2 warrior = crowd.tower.warriors()[0]->hartPoint();
        crowd.enemy.setPosition(crowd.tower.warriors()[0]->position() + Vec2{aside, 0});
        crowd.tapOn("icon Hero1");
        EXPECT_EQ(crowd.press("enemy", {}), "first goes ");
        crowd.tapOn("icon Hero1");
        crowd.game.tap(crowd.onScreen(warrior - Vec2{aside / 2, 0}));
        EXPECT_TRUE(crowd.tower.rally().isOn());
        EXPECT_FALSE(crowd.battle.heroes().selected());
    }
}

TEST(FieldTouches, SendASelectedHeroBesideHisComradesAndToThoseWhomHeHasSummoned) {
    constexpr float BLADE = -24, SHIELD = 24;  // which a warrior holds out to his sides
    for (const bool isSelected : {false, true}) {
        for (const float aside : {BLADE, SHIELD, 0.F}) {
            const bool isSummoned = aside == 0;
            Crowd crowd;
            const GameUnit& summoned =
                *createFriend(crowd.second.man(), {.type = KNIGHT, .position = Vec2{600, 200}});
            if (isSelected) crowd.tapOn("icon Hero2");
            const GameUnit& warrior = *crowd.tower.warriors()[0];
            const Vec2 beside =
                warrior.hartPoint() + Vec2{aside * static_cast<float>(warrior.leftOrRight()), 0};
            const Vec2 place = isSummoned ? summoned.hartPoint() : beside;
            const std::string alone = isSummoned ? "Hero2" : "rally ";
            EXPECT_EQ(crowd.pressAt(crowd.onScreen(place)), isSelected ? "second goes " : alone);
        }
    }
}

TEST(FieldTouches, SelectAnotherHeroWhereverHeIsTouched) {
    for (const Vec2 aside : {Vec2{-30, 0}, {30, 0}, {0, -30}, {0, 30}}) {
        Crowd crowd;
        crowd.tapOn("icon Hero1");
        EXPECT_EQ(crowd.pressAt(crowd.placeOf("hero") + aside), "Hero2") << aside.x << aside.y;
    }
}

TEST(FieldTouches, OpenTheRingOfTheTowerWhoseUpgradeMarkerIsTapped) {
    for (const bool isSelected : {false, true}) {
        Crowd crowd;
        crowd.battle.setMoney(10'000);
        crowd.game.run(15);
        if (isSelected) crowd.tapOn("icon Hero1");
        // Somebody stands there, too.
        crowd.tower.warriors()[0]->setPosition(crowd.tower.menu().markerBox().centre());
        EXPECT_THAT(crowd.press("upgrade marker", {5, 4}), testing::StartsWith("menu "));
        EXPECT_FALSE(crowd.tower.rally().isOn());
        EXPECT_FALSE(crowd.battle.heroes().selected());
    }
}

TEST(FieldTouches, SendNobodyWhenTheyGoOnAndCallOneWaveAtATime) {
    for (const char* pressed : {"wave 1", "timeContriller/Play", "MassPoison"}) {
        for (const int apart : {6, 12}) {
            SCOPED_TRACE(pressed + (" every " + std::to_string(apart)));
            Crowd crowd;
            const bool isCall = pressed != std::string("MassPoison");
            if (!isCall) {
                crowd.battle.waves().startNextWave();
                crowd.game.run(60);
            }
            int waves = 0;
            crowd.game.observer.addEventListener(crowd.game.scope, START_WAVE,
                                                 [&waves](const WaveStart&) { ++waves; });
            const Vec2 place = crowd.placeOf(pressed);
            crowd.tapOn("icon Hero1");
            for (int frame = 0; frame < 240; frame += apart) {
                if (frame == 36) EXPECT_EQ(waves, isCall);
                crowd.game.tap(place);
                crowd.game.run(apart);
            }
            EXPECT_EQ(waves > 1, isCall) << "by now he means the next one";
            EXPECT_EQ(crowd.battle.heroes().selected(), &crowd.first);
            EXPECT_FALSE(crowd.game.stage.find("moveToAnimation"));
        }
    }
}

}  // namespace
}  // namespace ravel
