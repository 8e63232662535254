/*
 * Checks the windows that follow a battle: where their cards and buttons lie, when the back key
 * works, and what a film adds to the prize. The layout test gathers rectangles from the window's
 * tree of nodes and compares them with one another after the screen has changed shape. The others
 * count events or gems while the same key or place is pressed repeatedly.
 */
#include "model/cards/CardTypes.h"
#include "model/map/LevelsManager.h"
#include "screens/results/BattleMenus.h"
#include "screens/results/SideWinMenu.h"
#include "screens/results/SurvivalMenu.h"
#include "services/events/ScreenEvents.h"
#include "services/state/GameData.h"
#include "support/Films.h"
#include "support/TestGame.h"
#include "ui/CardModel.h"
#include "ui/SmallHelpManager.h"

namespace ravel {
namespace {

// Walks down through groups but stops at a card, so a card's own parts aren't counted. Each
// rectangle is drawn in by 1 on every side, so cards that merely touch don't count as overlapping.
void collectCards(const Group& group, std::vector<Rect>& places) {
    for (const Ref<Node>& child : group.children()) {
        if (dynamic_cast<const CardModel*>(child.get())) {
            places.push_back(child->contentBounds().grown(-1));
        } else if (const auto* inner = dynamic_cast<const Group*>(child.get())) {
            collectCards(*inner, places);
        }
    }
}

/// This must also be true if the screen's shape changes after the cards have appeared.
TEST(ResultWindows, NoWonCardCoversAnotherOrAButton) {
    for (const auto& [width, height] : {std::pair{1024, 768}, {1366, 768}, {1600, 720}}) {
        for (const std::size_t count : {4, 7, 16}) {
            TestGame game;
            game.levels.addLevel("level2");
            game.resize(ScreenGeometry::of(1600, 720));
            const Reward reward{game.cardTypes.getCards(std::vector<std::string>(count, "Knight"))};
            const auto check = [&](const Ref<Window>& window) {
                // The cards are laid out for 1600 by 720 first, and the new shape comes
                // afterwards, so the window has to move cards that are already in place.
                game.run(400);
                game.resize(ScreenGeometry::of(width, height));
                std::vector<Rect> places;
                collectCards(*window, places);
                EXPECT_EQ(places.size(), count);
                for (const char* button : {"continueBig", "restartBig"})
                    places.push_back(game.stage.find(button)->contentBounds());
                // Each rectangle is taken out and compared with those that remain, so every pair
                // is checked once: 4 cards and 2 buttons make 5 + 4 + 3 + 2 + 1 = 15 pairs.
                while (!places.empty()) {
                    const Rect one = places.back();
                    places.pop_back();
                    EXPECT_TRUE(game.screen.visible().contains(one));
                    EXPECT_EQ(hiddenArea(one, places), 0) << width << " " << count;
                }
                window->removeSelf();
                // The second window shares this game and must also start from the wide shape.
                game.resize(ScreenGeometry::of(1600, 720));
            };
            check(game.stage.add<WinMenu>(game, LevelWin{.stars = 2, .reward = reward}));
            check(game.stage.add<SurvivalMenu>(game, ArenaRun{.reward = reward}, "survivalLevel1"));
        }
    }
}

TEST(ResultWindows, TheBackKeyContinuesOnceTheButtonForThatIsShown) {
    TestGame game;
    int screens = 0;
    game.observer.addEventListener(game.scope, SHOW_MENU, [&](const ScreenId&) { ++screens; });
    game.stage.add<WinMenu>(game, LevelWin{.stars = 2});
    // After 30 frames the button isn't there yet, so the key does nothing. 400 frames later two
    // presses may lead to one screen only.
    game.run(30);
    pressBack(game);
    EXPECT_EQ(screens, 0);
    game.run(400);
    for (int press = 0; press < 2; ++press) pressBack(game);
    EXPECT_EQ(screens, 1);
}

TEST(ResultWindows, AFilmDoublesTheWonGemsOnce) {
    const Reward reward{{ThingCard{Currency::THING_GEM, 10}}};
    for (const bool isOnRoad : {true, false}) {
        SCOPED_TRACE(isOnRoad);
        Films films;
        TestGame game(platformWith(films));
        game.levels.addLevel("level3")->progress = 1;  // before that no ad is offered
        if (isOnRoad) {
            game.stage.add<WinMenu>(game, LevelWin{.stars = 3, .reward = reward});
        } else {
            game.stage.add<SideWinMenu>(game, SideWin{.reward = reward}, nullptr);
        }
        waitFor(game, "the film", [&] { return game.stage.find("film") != nullptr; });
        const Vec2 film = game.stage.find("film")->localToContent({});
        // Doubling a prize of 10 means that the film adds 10 more to the balance at this point.
        // The two later taps hit the button's old place and must add nothing.
        const int before = game.data.gems();
        game.tapOn("film");
        for (int again = 0; again < 2; ++again) {
            game.run(30);
            game.tap(film);
        }
        EXPECT_EQ(game.data.gems(), before + 10);
    }
}

}  // namespace
}  // namespace ravel
