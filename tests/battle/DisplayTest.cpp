// Checks what a battle shows around its field, on windows of every shape.
#include "battle/Waves.h"
#include "battle/heroes/HeroManager.h"
#include "battle/hud/EnemysShowIcon.h"
#include "battle/hud/MagicManager.h"
#include "battle/hud/TimeController.h"
#include "battle/towers/Tower.h"
#include "battle/towers/TowerMenu.h"
#include "support/TestBattle.h"
#include "ui/SmallHelpManager.h"

namespace ravel {
namespace {

struct PauseCounter final : BattleHost {
    void showPauseMenu(const Token& /*pause*/) override { ++count; }
    int count = 0;
};

// The icons are judged by a fixed box around their origin instead of their current bounds.
constexpr Vec2 WAVE_ICON_SIZE{84, 84};

/// A battle with all parts of the display, and with roads that begin beneath them.
BattleSetup withAFullScreen() {
    // Three waves of one orc each, so that further waves remain to be called after the first.
    BattleSetup setup = straightRoad({{{{ORC, 1}}, {{ORC, 1}}, {{ORC, 1}}}});
    setup.field.roads.assign(3, setup.field.roads.front());
    // The three copies of the road are moved to the edges: the first to the top, the second to the
    // top but mirrored, the third to the bottom and mirrored. Mirroring turns x into GW - x, so a
    // road that begins on the left then begins on the right.
    for (Vec2& point : setup.field.roads[0]) point.y = 60;
    for (Vec2& point : setup.field.roads[1]) point = {GW - point.x, 60};
    for (Vec2& point : setup.field.roads[2]) point = {GW - point.x, 740};
    for (const int number : {1, 2, 3}) {
        const std::string hero = "Hero" + std::to_string(number);
        setup.heroes.push_back({.name = hero, .type = 1000 + number});
        setup.selectedHeros.push_back(hero);
    }
    setup.magicCards.assign(3, {"RabitHat", CardKind::Magic});
    return setup;
}

TEST(Display, IsSmallerWhereItLiesOverTheFieldAndItsPartsNeverOverlap) {
    TestGame game;
    for (const auto& [width, scale] : {std::pair(1024, 0.5F), {1366, 1}, {1700, 1.3F}}) {
        // The window gets its size before the battle is created, so this checks the first layout
        // and not the adjustment to a new size.
        game.resize(ScreenGeometry::of(width, 768));
        PauseCounter host;
        const GameEngine battle(game, game.stage, withAFullScreen(), host);
        const TimeController& hud = battle.timeController();
        EXPECT_NEAR(hud.getButtonScale(), scale, 0.01) << width;
        // Each part is compared with all those before it and then added, so every pair is checked
        // once. The number of parts in a message tells which one failed.
        std::vector<Rect> checkedParts{hud.getButtonsArea()};
        const auto check = [&](const Rect& part) {
            // Less than one square pixel is allowed, which leaves room for rounding.
            EXPECT_LT(hiddenArea(part, checkedParts), 1) << width << ", " << checkedParts.size();
            EXPECT_TRUE(game.screen.visible().contains(part))
                << width << ", " << checkedParts.size();
            checkedParts.push_back(part);
        };
        for (const char* hero : {"icon Hero1", "icon Hero2", "icon Hero3"})
            check(game.stage.find(hero)->contentBounds());
        for (const auto& card : battle.magic().icons()) check(card->model->contentBounds());
        for (const Ref<Node>& icon : battle.waves().icons().getShowedButtons())
            check(Rect::around(icon->localToContent({}), WAVE_ICON_SIZE));
        game.run(Taps::NOTICE + 1);
        // The tap is 22 below the centre, at every scale, so the smallest button must accept
        // touches well away from its middle.
        game.tap(hud.getPauseArea().centre() + Vec2{0, 22});
        EXPECT_EQ(host.count, 1) << "a thumb can hit the pause button, " << width;
    }
}

TEST(Display, KeepsWaveIconsClearOfItsPartsWhenTheWindowBecomesWider) {
    TestGame game;
    game.resize(ScreenGeometry::of(1024, 768));
    BattleHost host;
    // One battle lives through all the sizes, so its parts have to move when the window changes.
    // The last step makes it narrower again.
    const GameEngine battle(game, game.stage, withAFullScreen(), host);
    for (const int width : {1366, 1700, 1024}) {
        game.resize(ScreenGeometry::of(width, 768));
        // Collected anew for every width, since the positions from before the change no longer
        // hold. The wave icons are compared with these parts but not with each other.
        std::vector<Rect> otherParts{battle.timeController().getButtonsArea()};
        for (const char* hero : {"icon Hero1", "icon Hero2", "icon Hero3"})
            otherParts.push_back(game.stage.find(hero)->contentBounds());
        for (const auto& card : battle.magic().icons())
            otherParts.push_back(card->model->contentBounds());
        for (const Ref<Node>& icon : battle.waves().icons().getShowedButtons()) {
            const Rect box = Rect::around(icon->localToContent({}), WAVE_ICON_SIZE);
            EXPECT_LT(hiddenArea(box, otherParts), 1) << width << ", " << icon->name;
            EXPECT_TRUE(game.screen.visible().contains(box)) << width << ", " << icon->name;
        }
    }
}

/// On a tablet these buttons are small, and closer together than a thumb is wide.
TEST(Display, LetsQuickFingersPressTheButtonsBesideTheOneForTheNextWave) {
    TestGame game;
    for (const int width : {1024, 1700}) {
        game.resize(ScreenGeometry::of(width, 768));
        PauseCounter host;
        BattleSetup setup = withAFullScreen();
        const GameEngine battle(game, game.stage, setup, host);
        const TimeController& hud = battle.timeController();
        const Vec2 nextWave = hud.getAttackPosition(), pause = hud.getPauseArea().centre();
        // The button for the speed lies halfway between the other two, so its place is derived
        // from theirs.
        const Vec2 speed = (nextWave + pause) / 2;
        // Moves a tap a little to the left, in proportion to the buttons: by 1.5 at a scale of 0.5
        // and by 3.9 at 1.3.
        const Vec2 inwards{-3 * hud.getButtonScale(), 0};
        game.run(20);
        // With a hero selected, a tap that slipped through to the field would send him there and
        // end the selection. This is how the test notices such a tap.
        game.tapOn("icon Hero1");
        game.run(5);
        // Four taps within 24 frames may start just one wave, so the extra ones have to be
        // swallowed without reaching the field.
        for (int tap = 0; tap < 4; ++tap) {
            game.tap(nextWave);
            game.run(6);
        }
        EXPECT_EQ(battle.waves().currentWave(), 1);
        EXPECT_TRUE(battle.heroes().selected()) << "no tap has sent the hero away";
        // Follows soon after the quick taps. Whatever swallows those must not swallow a press on
        // the neighbouring button.
        game.tap(speed + inwards);
        EXPECT_EQ(battle.speed(), Speed::Double);
        game.run(6);
        game.tap(pause + inwards);
        EXPECT_EQ(host.count, 1);
    }
}

TEST(Display, IsNeverHiddenByTheExplanationsOfTowers) {
    TestGame game;
    BattleSetup setup = withAFullScreen();
    setup.towerCards = {{"Knight"}, {"Elf"}};
    // The spots lie near the edges and corners, where little room is left for an explanation
    // beside the ring.
    setup.field.spots = {{60, 140}, {300, 60}, {560, 140}, {800, 60}, {780, 600}, {500, 700}};
    for (const int width : {1024, 1366, 1700}) {
        game.resize(ScreenGeometry::of(width, 768));
        BattleHost host;
        const GameEngine battle(game, game.stage, setup, host);
        // Collected before a menu is opened, so the explanation isn't in the list and can't be
        // found to overlap itself.
        std::vector<Rect> parts;
        for (const Ref<Node>& part : battle.mcMenuContainer->children())
            parts.push_back(part->contentBounds());
        const std::vector<Rect> registered =
            battle.room.takenFrom(*battle.mcMenuContainer, ScreenRoom::Use::Staying);
        // Explanations can keep clear only of parts that the room knows. A part that is shown but
        // not registered makes the two counts differ.
        EXPECT_EQ(parts.size(), registered.size()) << "a new part isn't registered";

        for (const auto& tower : battle.towerArray()) {
            game.run(15);
            tower->menu().showMenu();
            game.run(20);
            // The first tap on a card in the ring brings up its explanation, which is then found
            // by the name "help".
            game.tap(game.stage.find("Elf")->localToContent({}));
            game.run(15);
            const Rect explanation = battle.mcMenuContainer->find("help")->contentBounds();
            const Rect ring = tower->menu().ring()->contentBounds();
            constexpr float SWAY = 4;  // the figures in the ring move a little
            EXPECT_EQ(hiddenArea(explanation, {ring.grown(-SWAY)}), 0) << width;
            // The explanation must not touch the ring, but it has to overlap once the ring is
            // grown by 40, so it stays close to the tower it belongs to.
            EXPECT_GT(hiddenArea(explanation, {ring.grown(40)}), 0) << width;
            EXPECT_LT(hiddenArea(explanation, parts), 1) << width << ", " << tower->spot.x;
        }
    }
}

}  // namespace
}  // namespace ravel
