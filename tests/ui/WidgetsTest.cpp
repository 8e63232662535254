/*
 * Tests the small controls on a running stage: buttons and tabs, counting numbers, stat texts, the
 * gem pop-up and the explanations of icons. Touches go in as single phases and time passes in
 * frames, so a test can stop between pressing and lifting or just before the last step of a count.
 * The controls share one callback that raises calls, and loops set it back to 0 after each case.
 */
#include "engine/Record.h"
#include "services/Localization.h"
#include "services/state/GameData.h"
#include "support/TestGame.h"
#include "ui/AnimTextField.h"
#include "ui/Btn.h"
#include "ui/Button.h"
#include "ui/GemUp.h"
#include "ui/SmallHelpManager.h"
#include "ui/StatRow.h"

namespace ravel {
namespace {

using Phase = Touch::Phase;

struct Widgets : testing::Test {
    TestGame game;
    int calls = 0;
    Callback call = [this] { ++calls; };
};

TEST_F(Widgets, AButtonClicksOnlyIfTheFingerIsLiftedNearItAndNeverStaysShrunk) {
    const auto button = game.stage.addAt<Btn>(SCREEN_CENTRE, game, "yes", "Yes", call);
    const auto label = button->addText({}, "!", game.texts.light(20).colored(WHITE), BLACK);
    game.run(Taps::NOTICE + 1);
    // The distance counts from where the finger went down: 29 still clicks and 30 doesn't. A
    // cancelled touch doesn't click even without moving, but must restore size and colour as well.
    const struct {
        float distance;
        Phase end;
        int clicks;
    } cases[]{{29, Phase::Ended, 1},
              {30, Phase::Ended, 0},
              {400, Phase::Ended, 0},
              {0, Phase::Cancelled, 0}};
    for (const auto& [distance, end, clicks] : cases) {
        game.stage.touch(Phase::Began, 0, SCREEN_CENTRE);
        EXPECT_LT(button->getModel().xScale, 1);
        EXPECT_EQ(label->style().color, BLACK);
        game.stage.touch(end, 0, SCREEN_CENTRE + Vec2{distance, 0});
        EXPECT_EQ(calls, clicks) << distance;
        calls = 0;
        EXPECT_EQ(button->getModel().xScale, 1) << distance;
        EXPECT_EQ(label->style().color, WHITE) << distance;
    }
}

TEST_F(Widgets, AButtonClicksAlsoForAFingerOnItsEdgeThatSlipsOff) {
    const auto button = game.stage.addAt<Btn>(SCREEN_CENTRE, game, "yes", "Yes", call);
    const Vec2 edge{SCREEN_CENTRE.x, button->contentBounds().bottom - 1};
    game.run(Taps::NOTICE + 1);
    // Begins one unit inside the lower edge, so the slip of 29 ends well outside the button and
    // must click all the same.
    for (const float slip : {0, 29}) {
        game.stage.touch(Phase::Began, 0, edge);
        game.stage.touch(Phase::Ended, 0, edge + Vec2{0, slip});
        EXPECT_EQ(calls, 1) << slip;
        calls = 0;
    }
}

TEST_F(Widgets, AButtonClicksForBothOfTwoThumbsThatDrumOnIt) {
    game.stage.addAt<Btn>(SCREEN_CENTRE, game, "yes", "Yes", call);
    game.stage.touch(Phase::Began, 0, SCREEN_CENTRE);
    // Thumb 0 holds the button, so thumb 1 is ignored until 0 is lifted, which is the first click.
    // Then 0 presses again and lifting 1 does nothing. The third and fourth passes repeat this,
    // which makes two clicks.
    for (const int thumb : {1, 0, 1, 0}) {
        game.stage.touch(Phase::Began, thumb, SCREEN_CENTRE);
        game.stage.touch(Phase::Ended, 1 - thumb, SCREEN_CENTRE);
    }
    EXPECT_EQ(calls, 2) << "a thumb counts as long as the other isn't on the button";
}

TEST_F(Widgets, EveryNamedButtonHasItsPictures) {
    // Builds a button for each skin in the asset file itself, so a new skin is covered without
    // changing the test. An unknown name must throw.
    const Record skins = Record::load(game.folders.assets + "/interface.json")["buttons"];
    for (const auto& [skin, pieces] : skins.members()) game.stage.add<Btn>(game, skin, "", call);
    EXPECT_THROW(Btn(game, "perhaps", "", call), DataError);
}

TEST_F(Widgets, TheTabClicksOnWhichTheFingerIsLifted) {
    using enum Button::State;
    const auto first = game.stage.addAt<Button>({300, 300}, game, Button::Look{}, call);
    Ref<Button> second;
    // Declared before it is assigned, because its own callback needs it when the click comes.
    second =
        game.stage.addAt<Button>({500, 300}, game, Button::Look{}, [&] { second->setActiv(); });
    const auto states = [&] { return std::pair(first->state(), second->state()); };

    game.stage.touch(Phase::Began, 0, first->position());
    EXPECT_EQ(states(), std::pair(Pressed, Up));
    game.stage.touch(Phase::Moved, 0, second->position());
    // Moving on takes the press from the first tab to the second without lifting the finger.
    EXPECT_EQ(states(), std::pair(Release, Pressed));
    game.stage.touch(Phase::Ended, 0, second->position());
    game.run(10);
    EXPECT_EQ(states(), std::pair(Up, Active));

    for (const Ref<Button>& tab : {first, second}) {
        game.stage.touch(Phase::Began, 0, tab->position());
        game.stage.cancelTouches();
    }
    // A cancelled press returns each tab to its earlier state, so the active one stays active.
    EXPECT_EQ(states(), std::pair(Up, Active));
    EXPECT_EQ(calls, 0);
}

TEST_F(Widgets, ATabThatIsUnlockedStaysDisabled) {
    const auto tab = game.stage.addAt<Button>(SCREEN_CENTRE, game, Button::Look{}, call);
    tab->setActiv();
    // Locking and disabling are separate: lifting the lock must not lift the disabling, and
    // neither takes away that the tab is active.
    tab->lock();
    tab->disable();
    tab->lock(false);
    game.tap(SCREEN_CENTRE);
    EXPECT_EQ(calls, 0);
    tab->disable(false);
    game.tap(SCREEN_CENTRE);
    EXPECT_EQ(calls, 1);
    EXPECT_TRUE(tab->isActiv());
}

TEST_F(Widgets, ACountEndsExactlyAndOnTime) {
    // The steps are whole numbers and the last one adds the rest. In the first row 37 is spread
    // over 10 steps: nine times 3 makes 27, and the last step adds 10. An amount of 0 still takes
    // its time and calls back.
    const struct {
        decltype(&animTextField) start;
        Count count;
        int length, beforeLastStep;
    } cases[]{
        {animTextField, {37, 10}, 10, 27},          {animTextField, {-25, 10}, 10, -18},
        {animTextField, {3, 10, ticks(15)}, 26, 0}, {animTextFieldNew, {15, 15}, 30, 14},
        {animTextFieldNew, {100, 30}, 60, 87},      {animTextFieldNew, {-7, 30}, 42, -6},
        {animTextFieldNew, {0, 0}, 2, 0},
    };
    for (auto [start, count, length, beforeLastStep] : cases) {
        SCOPED_TRACE(count.amount);
        const auto number = game.stage.add<NumberText>(100, game.texts.light(20));
        count.onDone = call;
        start(game.scope, number, count);
        game.run(length - 1);
        EXPECT_EQ(number->value(), 100 + beforeLastStep);
        EXPECT_EQ(calls, 0);
        game.run(1);
        EXPECT_EQ(number->text(), std::to_string(100 + count.amount));
        EXPECT_EQ(calls, 1);
        calls = 0;
    }
}

// Both counts change the same number. The second has added 4 when it is stopped and keeps them,
// while the first goes on to its 1000. Removing it twice must call back only once.
TEST_F(Widgets, CountsAddUpAndAStoppedOneCallsBackOnce) {
    const auto number = game.stage.add<NumberText>(0, game.texts.light(20));
    animTextField(game.scope, number, {.amount = 1000});
    const Counting stopped = animTextField(game.scope, number, {.amount = 10, .onDone = call});
    game.run(4);
    stopped.remove();
    stopped.remove();
    game.run(20);
    EXPECT_EQ(number->value(), 1004);
    EXPECT_EQ(calls, 1);
}

TEST_F(Widgets, AValueIsWrittenByTheRulesOfTheLanguage) {
    game.texts.setLanguage("de");
    // German takes a comma, and the percent sign follows a narrow no-break space that keeps it on
    // the line.
    EXPECT_EQ(valueText(game, {"chance", 2.5}), "2,5\u202f%");
    EXPECT_EQ(valueText(game, {"damage", 6.9}), "6,9");
}

TEST_F(Widgets, FoundGemsAreGrantedOnceHoweverSoonTheMapIsClosed) {
    // The gems come by themselves at frame 9; a pop-up that is removed before that grants them as
    // it goes. At 100 it has already removed itself, and removing it again must add nothing.
    for (const int life : {0, 8, 9, 100}) {
        const int before = game.data.gems();
        const auto popUp = game.stage.add<GemUp>(game, 2);
        game.run(life);
        EXPECT_EQ(game.data.gems() - before, life < 9 ? 0 : 2) << life;
        EXPECT_EQ(popUp->isRemoved(), life == 100);
        popUp->removeSelf();
        game.run(100);
        EXPECT_EQ(game.data.gems() - before, 2) << life;
    }
    const int before = game.data.gems();
    game.stage.add<GemUp>(game, 2);
    game.suspend();  // after which a phone may end the program
    EXPECT_EQ(game.data.gems() - before, 2);
}

TEST_F(Widgets, AControlsExplanationIsShownAboveTheFingerLongEnoughToBeRead) {
    SmallHelpManager tips(game, game.scope, game.stage.add<Group>());
    const auto icon = game.stage.add<TouchArea>(Rect::around({}, {60, 60}));
    tips.explain(*icon, "What it is");
    // Besides the centre, places close to the edges, where the explanation has to be shifted to
    // stay visible.
    for (const Vec2 place : {SCREEN_CENTRE, Vec2{10, 300}, Vec2{GW - 10, GH - 40}}) {
        icon->setPosition(place);
        for (const int held : {3, 60, 120}) {
            game.stage.touch(Phase::Began, 0, place);
            game.run(held);
            game.stage.touch(Phase::Ended, 0, place + Vec2{200, 0});
            // However short the touch, the explanation still stands 70 frames after it began, and
            // 20 frames later it is gone. A finger held for 120 frames keeps it up until it is
            // lifted.
            game.run(std::max(0, 70 - held));
            const Ref<Node> tip = game.stage.find("help");
            ASSERT_TRUE(tip);
            EXPECT_LT(tip->contentBounds().bottom, icon->contentBounds().top);
            EXPECT_TRUE(game.screen.visible().contains(tip->contentBounds()));
            game.run(20);
            EXPECT_FALSE(game.stage.find("help")) << held;
        }
    }
    // A short tap leaves it open. Another tap on the control keeps it, one elsewhere closes it.
    for (const bool isElsewhere : {false, true}) {
        game.tap(icon->position());
        game.run(10);
        game.tap(isElsewhere ? SCREEN_CENTRE : icon->position());
        game.run(20);
        EXPECT_EQ(game.stage.find("help") != nullptr, !isElsewhere)
            << "the explanation may hide what is beside the control";
    }
}

}  // namespace
}  // namespace ravel
