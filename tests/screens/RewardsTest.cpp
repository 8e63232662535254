/*
 * Checks that rewards outside of battle are paid once and shown properly: daily chests of bought
 * passes, finished quests, the chest that quest parts open, and the banners for completed quests.
 * Time is moved by the calendar for days and by frames for animations, and the tests tap, drag or
 * press back between the two.
 */
#include "model/quests/TasksManager.h"
#include "model/shop/PassManager.h"
#include "screens/quests/PriceWindow.h"
#include "screens/quests/TaskAlertShower.h"
#include "screens/quests/TasksMenu.h"
#include "screens/shop/PassChests.h"
#include "services/Localization.h"
#include "services/events/BattleEvents.h"
#include "services/events/QuestEvents.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"
#include "support/Shows.h"
#include "support/TestGame.h"
#include "ui/Window.h"

namespace ravel {
namespace {

TEST(PassChests, ATapPaysItsOwnPassOnceForTheDaysThatAreReadyThen) {
    TestGame game;
    game.saves.init();
    for (const char* pass : {PASS_NORMAL, PASS_VIP}) game.passes.add(pass);
    EXPECT_FALSE(PassChests::check(game, game.stage));

    game.calendar.advance(DAY);
    const auto chests = PassChests::check(game, game.stage);
    const Vec2 place = game.stage.find(PASS_VIP)->localToContent({});

    const int gems = game.data.gems();
    // The chests appeared with one day ready. A second day passes before the first tap, which pays
    // for 2 days; a third passes before the second tap, which must pay nothing as the chest is
    // already shrinking.
    for (int tap = 0; tap < 2; ++tap) {
        game.calendar.advance(DAY);
        game.tap(place);
    }
    EXPECT_EQ(game.data.gems(), gems + game.passes.getGemsCount(PASS_VIP, 2));
    game.run(16);
    EXPECT_FALSE(game.stage.find(PASS_VIP));

    // The map may close while a chest shrinks.
    game.tapOn(PASS_NORMAL);
    // The normal pass has gathered 1 + 2 = 3 days by now, and they must be paid although its chest
    // is removed before its animation ends.
    chests->removeSelf();
    game.run(30);
    EXPECT_EQ(game.data.gems(), gems + game.passes.getGemsCount(PASS_VIP, 2) +
                                    game.passes.getGemsCount(PASS_NORMAL, 3));
}

TEST(TasksMenu, AFingerLiftedAnywhereOnAFinishedQuestClaimsItOnce) {
    TestGame game;
    game.tasks.addDefaultTasks();
    game.observer.dispatchEvent(KILL_GUN_4);
    game.stage.add<TasksMenu>(game);
    game.run(20);
    const Vec2 quest = game.stage.find("quest 2")->localToContent({});
    const Vec2 other = game.stage.find("quest 1")->localToContent({});
    // A finger that starts or ends on another quest claims nothing. Only the sweeps below, which
    // stay within the finished quest, may do so, and the second comes just 2 frames after the
    // first.
    game.drag(quest, other);
    game.drag(other, quest);
    game.run(20);
    EXPECT_EQ(game.tasks.partsCount, 0);
    for (int sweep = 0; sweep < 2; ++sweep) {
        game.drag(quest, quest + Vec2{200, 0});
        game.run(2);
    }
    EXPECT_EQ(game.tasks.partsCount, 2);
}

TEST(PriceWindow, CannotBeClosedBetweenTheLastTapAndThePrizes) {
    TestGame game;
    game.tasks.partsCount = game.tasks.getMaxPartsCount();
    const auto chest = game.stage.add<PriceWindow>(game);
    game.run(40);
    // Looking before tapping means that no tap follows the one that opens the chest, so the back
    // key in the loop below is tried right after it.
    const int taps = runUntil(game, [&] {
        const bool isOpen = game.stage.find("open chest") != nullptr;
        if (!isOpen) game.tapOn("closed chest");
        return isOpen;
    });
    EXPECT_GT(taps, 0);
    for (const int frames : {0, 60}) {  // also while the prizes fly in
        game.run(frames);
        pressBack(game);
        EXPECT_FALSE(chest->isClosing()) << frames;
    }
    game.run(600);
    pressBack(game);
    EXPECT_TRUE(chest->isClosing());
}

TEST(TaskAlertShower, QuestsOfOneTickAreShownInTurnAboveAllElseAndTakeNoTouch) {
    TestGame game;
    game.saves.init();
    TaskAlertShower::watchQuests(game);
    const std::string quests[]{"stun50", "poisonOrks"};
    for (const std::string& quest : quests) game.observer.dispatchEvent(TASK_DONE, quest);

    int taps = 0;
    for (const std::string& quest : quests) {
        game.run(5);
        const auto window = game.stage.add<Window>(game, Vec2{900, 700});
        window->body->add<TouchArea>()->onTap([&] { ++taps; });
        game.run(80);
        // One window and one banner: the second quest must wait, although both were reported in
        // the same tick. The banner is last among the children, hence on top, even though the
        // window was added later.
        ASSERT_EQ(game.stage.children().size(), 2);
        const Ref<Node> banner = game.stage.children().back();
        EXPECT_TRUE(shows(*banner, game.texts.getName(quest, "Tasks"))) << quest;
        EXPECT_TRUE(game.screen.visible().contains(banner->contentBounds()));
        // The window lies under the banner's centre, so `taps` grows only if the banner lets the
        // touch through.
        game.tap(banner->contentBounds().centre());
        window->removeSelf();
        // A round takes 5 + 80 + 37 = 122 frames, within which one banner must have left and,
        // after the last, the stage is empty.
        game.run(37);
    }
    EXPECT_EQ(taps, 2);
    EXPECT_TRUE(game.stage.children().empty());
}

}  // namespace
}  // namespace ravel
