// What a battle shows around its field, on windows of every shape.
#include "battle/Waves.h"
#include "battle/heroes/HeroManager.h"
#include "battle/hud/EnemysShowIcon.h"
#include "battle/hud/MagicManager.h"
#include "battle/hud/SayText.h"
#include "battle/hud/TimeController.h"
#include "battle/towers/Tower.h"
#include "battle/towers/TowerMenu.h"
#include "support/TestBattle.h"
#include "ui/SmallHelpManager.h"

namespace ravel {
namespace {

struct Pauses final : BattleHost {
    void showPauseMenu(const Token& /*pause*/) override { ++count; }
    int count = 0;
};

/// With everything on the screen, and roads that begin under it.
BattleSetup fullHands() {
    BattleSetup setup = straightRoad({{{{ORC, 1}}, {{ORC, 1}}, {{ORC, 1}}}});
    setup.field.roads.assign(3, setup.field.roads.front());
    for (Vec2& point : setup.field.roads[0]) point.y = 60;
    for (Vec2& point : setup.field.roads[1]) point = {GW - point.x, 60};
    for (Vec2& point : setup.field.roads[2]) point = {GW - point.x, 740};
    for (const char* hero : {"Hero1", "Hero2", "Hero3"}) {
        setup.heroes.push_back({.name = hero, .type = 1000 + (hero[4] - '0')});
        setup.selectedHeros.emplace_back(hero);
    }
    setup.magicCards.assign(3, {"RabitHat", CardKind::Magic});
    return setup;
}

TEST(Display, IsSmallWhereItLiesOverTheFieldAndNeverInItsOwnWay) {
    TestGame game;
    for (const auto& [width, scale] : {std::pair(1024, 0.5F), {1366, 1}, {1700, 1.3F}}) {
        game.resize(ScreenGeometry::of(width, 768));
        Pauses host;
        const GameEngine battle(game, game.stage, fullHands(), host);
        const TimeController& hud = battle.timeController();
        EXPECT_NEAR(hud.getButtonScale(), scale, 0.01) << width;
        std::vector<Rect> shown{hud.getButtonsArea()};
        const auto add = [&](const Rect& box) {
            EXPECT_LT(hiddenArea(box, shown), 1) << width << ", " << shown.size();
            EXPECT_TRUE(game.screen.visible().contains(box)) << width << ", " << shown.size();
            shown.push_back(box);
        };
        for (const char* hero : {"icon Hero1", "icon Hero2", "icon Hero3"})
            add(game.stage.find(hero)->contentBounds());
        for (const auto& card : battle.magic().icons()) add(card->model->contentBounds());
        for (const Ref<Node>& icon : battle.waves().icons().getShowedButtons())
            add(Rect::around(icon->localToContent({}), {84, 84}));
        game.run(Taps::NOTICE + 1);
        game.tap(hud.getPauseArea().centre() + Vec2{0, 22});
        EXPECT_EQ(host.count, 1) << "a thumb finds it, " << width;
    }
}

TEST(Display, KeepsSignsOfWavesClearInABattleThatBeganOnANarrowWindow) {
    TestGame game;
    game.resize(ScreenGeometry::of(1024, 768));
    BattleHost host;
    const GameEngine battle(game, game.stage, fullHands(), host);
    for (const int width : {1366, 1700, 1024}) {
        game.resize(ScreenGeometry::of(width, 768));
        std::vector<Rect> shown{battle.timeController().getButtonsArea()};
        for (const char* hero : {"icon Hero1", "icon Hero2", "icon Hero3"})
            shown.push_back(game.stage.find(hero)->contentBounds());
        for (const auto& card : battle.magic().icons())
            shown.push_back(card->model->contentBounds());
        for (const Ref<Node>& icon : battle.waves().icons().getShowedButtons()) {
            const Rect box = Rect::around(icon->localToContent({}), {84, 84});
            EXPECT_LT(hiddenArea(box, shown), 1) << width << ", " << icon->name;
            EXPECT_TRUE(game.screen.visible().contains(box)) << width << ", " << icon->name;
        }
    }
}

/// On a tablet they are small and lie closer together than a thumb is thick.
TEST(Display, LetsQuickFingersPressTheButtonsBesideTheOneForTheNextWave) {
    TestGame game;
    for (const int width : {1024, 1700}) {
        game.resize(ScreenGeometry::of(width, 768));
        Pauses host;
        BattleSetup setup = fullHands();
        const GameEngine battle(game, game.stage, setup, host);
        const TimeController& hud = battle.timeController();
        const Vec2 attack = hud.getAttackPosition(), pause = hud.getPauseArea().centre();
        const Vec2 inwards{-3 * hud.getButtonScale(), 0};
        game.run(20);
        game.tapOn("icon Hero1");
        game.run(5);
        for (int tap = 0; tap < 4; ++tap) {
            game.tap(attack);
            game.run(6);
        }
        EXPECT_EQ(battle.waves().currentWave(), 1);
        EXPECT_TRUE(battle.heroes().selected()) << "nobody is sent there";
        game.tap((attack + pause) / 2 + inwards);
        EXPECT_EQ(battle.speed(), Speed::Double);
        game.run(6);
        game.tap(pause + inwards);
        EXPECT_EQ(host.count, 1);
    }
}

TEST(Display, LetsSeveralTalkAroundAnOpenRing) {
    for (const int width : {1024, 1700}) {
        TestBattle test;
        test.game.resize(ScreenGeometry::of(width, 768));
        for (const float x : {400.F, 470.F, 540.F})
            sayText(test.battle, test.dummy({x, 380}, TEAM_PLAYER),
                    "Who on earth opens a ring now?");
        test.game.run(15);
        test.battle.towerArray()[0]->menu().showMenu();
        test.game.run(45);
        std::vector<Rect> shown{test.game.stage.find("ring")->contentBounds()};
        for (const Ref<Node>& bubble : test.battle.mcEffectsContainer->children()) {
            if (bubble->name != "help") continue;
            EXPECT_LT(hiddenArea(bubble->contentBounds(), shown), 1) << width;
            shown.push_back(bubble->contentBounds());
        }
        EXPECT_EQ(shown.size(), 4);
    }
}

}  // namespace
}  // namespace ravel
