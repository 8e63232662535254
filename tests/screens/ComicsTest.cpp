#include <set>

#include "model/map/LevelBattle.h"
#include "model/map/LevelsManager.h"
#include "screens/comics/ComixMenu.h"
#include "services/Localization.h"
#include "services/events/ScreenEvents.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

void prepareBattle(Game& game, const std::string& node, int mod = 0) {
    game.levels.addLevel(node);
    game.nextBattle = std::make_shared<BattlePlan>(planLevel(game, node, mod));
}

std::vector<Rect> bubblesOf(const Group& page) {
    std::vector<Rect> boxes;
    for (const Ref<Node>& entry : dynamic_cast<Group&>(*page.children().back()).children()) {
        if (entry->name != "bubble") continue;
        boxes.push_back(dynamic_cast<Group&>(*entry).children().back()->contentBounds());
    }
    return boxes;
}

TEST(Comics, EveryPageCanBeReadOnTheNarrowestScreenInEveryLanguage) {
    TestGame game;
    const std::vector<std::string> pages = listFiles(game.folders.assets + "/comics", ".json");
    EXPECT_EQ(pages.size(), 25U);
    for (const Language& language : LANGUAGES) {
        game.texts.setLanguage(language.code);
        for (const std::string& name : pages) {
            SCOPED_TRACE(name + " in " + std::string(language.code));
            const auto page = game.stage.add<ComicPage>(game, name);
            page->reveal();
            const std::vector<Rect> boxes = bubblesOf(*page);
            EXPECT_FALSE(boxes.empty());
            for (std::size_t i = 0; i < boxes.size(); ++i) {
                EXPECT_TRUE(game.screen.visible().contains(boxes[i]));
                for (std::size_t k = 0; k < i; ++k) {
                    EXPECT_TRUE(boxes[i].intersected(boxes[k]).isEmpty());
                }
            }
            page->removeSelf();
        }
    }
}

TEST(Comics, LevelsShowEveryPageAndThenTheNextScreen) {
    TestGame game;
    const std::vector<std::string> pages = listFiles(game.folders.assets + "/comics", ".json");
    std::optional<ScreenId> next;
    game.observer.addEventListener(game.scope, SHOW_MENU, [&](ScreenId id) { next = id; });
    std::set<std::string> seen;
    for (const char* node : {"level1", "island3", "island4", "island5", "island6", "magicForest7",
                             "level10", "spiderBoss", "darkIsland2", "darkIslandBoss"}) {
        prepareBattle(game, node);
        winLevel(game, *game.nextBattle, 3);
        for (const bool isBefore : {true, false}) {
            if (!ComixMenu::isShow(game, isBefore)) continue;
            const ComixMenu comic(game, game.stage, isBefore);
            next.reset();
            for (int taps = 0; taps < 20 && !next; ++taps) {
                seen.insert(comic.view->children().front()->name);
                game.tap(SCREEN_CENTRE);
            }
            EXPECT_EQ(next, isBefore ? MENU_COMIX_GAME : MENU_COMIX_MAP) << node;
            EXPECT_EQ(ComixMenu::isShow(game, isBefore), isBefore)
                << "the comic after a win is shown only once";
        }
    }
    EXPECT_EQ(seen, std::set(pages.begin(), pages.end()));

    for (const auto& [node, mod] : {std::pair{"level2", 0}, {"level1", 1}}) {
        prepareBattle(game, node, mod);
        winLevel(game, *game.nextBattle, 3);
        EXPECT_FALSE(ComixMenu::isShow(game, true) || ComixMenu::isShow(game, false)) << node;
    }
}

TEST(Comics, ATapTurnsAPageOnceItsLastPictureIsThere) {
    for (const int seconds : {0, 2, 3, 5}) {
        TestGame game;
        prepareBattle(game, "level1");
        ComixMenu comic(game, game.stage, true);
        comic.onCurtain(Screen::Curtain::Parting);
        game.run(seconds * FRAMES_PER_SECOND + 20);
        game.tap(SCREEN_CENTRE);
        const bool wasPictured = seconds >= 3;
        EXPECT_TRUE(game.stage.find(wasPictured ? "mageReCall" : "orkAttack")) << seconds;
        EXPECT_EQ(game.stage.find("tapToContinue") == nullptr, wasPictured) << seconds;
    }
}

TEST(Comics, ATapShowsAllOfAPageAndTheNextOneTurnsIt) {
    TestGame game;
    prepareBattle(game, "level1");
    ComixMenu comic(game, game.stage, true);
    comic.onCurtain(Screen::Curtain::Parting);
    game.run(FRAMES_PER_SECOND);
    game.tap(SCREEN_CENTRE);
    EXPECT_TRUE(game.stage.find("tapToContinue"));
    game.tap(SCREEN_CENTRE);
    EXPECT_TRUE(game.stage.find("mageReCall"));
}

TEST(Comics, BubblesWithATimeFadeAndASkippedPageLeavesThemOut) {
    const Record data = Record::parse(R"({"color": [0, 0, 0], "image": "dog.jpg", "images": [
        {"x": 600, "y": 300, "text": "b_ok", "width": 200, "room": [0, 0, 1366, 768],
         "time": 2000, "from": {"alpha": 0, "time": 300}}]})");
    for (const bool isSkipped : {false, true}) {
        TestGame game;
        const auto page = game.stage.add<ComicPage>(game, data);
        page->play();
        game.run(3);
        const Ref<Node> bubble = page->find("bubble");
        if (isSkipped) page->reveal();
        game.run(50);
        EXPECT_EQ(bubble->alpha, isSkipped ? 0 : 1);
        game.run(30);
        EXPECT_EQ(bubble->alpha, 0);
    }
}

}  // namespace
}  // namespace ravel
