/*
 * Checks the comic pages around a battle: whether bubbles fit their panels in each language, which
 * pages the levels lead to, and how taps and time move a page on. Two tests put a ComicPage on the
 * stage directly. The others open a ComixMenu, which is given only the game and not a level, so
 * prepareBattle has to set the planned battle first. No real time passes; a page moves on only as
 * the tests run frames, tap or reveal it.
 */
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

/// The page's bubbles, in the order of its file.
std::vector<const Group*> bubblesOf(const Group& page) {
    std::vector<const Group*> bubbles;
    // The bubbles lie in the last child of the page. The cast to a reference throws if that child
    // isn't a group, so a page with another structure fails instead of seeming to have no bubbles.
    for (const Ref<Node>& entry : dynamic_cast<Group&>(*page.children().back()).children()) {
        if (entry->name == "bubble") bubbles.push_back(dynamic_cast<const Group*>(entry.get()));
    }
    return bubbles;
}

const Text& textOf(const Group& bubble) {
    return dynamic_cast<const Text&>(*bubble.children().back());
}

/// Checks that the text isn't too long for its bubble, nor the bubble too large for its panel.
void expectRoom(const Group& bubble, const Record& entry) {
    constexpr int MAX_LINES = 4;
    constexpr float MIN_SIZE = 22.9F;  // a text of size 27, shrunk in four steps
    constexpr float MARGIN = 4;        // between the bubble's outline and the edge of the panel
    EXPECT_LE(textOf(bubble).lineCount(), MAX_LINES);
    EXPECT_GE(textOf(bubble).fittedSize(), MIN_SIZE);
    const auto edges = entry.get<std::vector<float>>("room");
    const Rect panel{edges.at(0), edges.at(1), edges.at(2), edges.at(3)};
    const Rect outline = bubble.transform() * bubble.children().front()->bounds();
    // Growing by 0.1 - 4 = -3.9 shrinks the panel on all sides, which leaves a tenth of a unit for
    // rounding.
    EXPECT_TRUE(panel.grown(0.1F - MARGIN).contains(outline));
}

TEST(Comics, EveryPageCanBeReadOnTheNarrowestScreenInEveryLanguage) {
    TestGame game;
    const std::vector<std::string> pages = listFiles(game.folders.assets + "/comics", ".json");
    // Without this count, an empty folder would let the loops below pass without checking
    // anything. A new page has to be counted here.
    EXPECT_EQ(pages.size(), 25U);
    for (const Language& language : LANGUAGES) {
        game.texts.setLanguage(language.code);
        for (const std::string& name : pages) {
            SCOPED_TRACE(name + " in " + std::string(language.code));
            const auto page = game.stage.add<ComicPage>(game, name);
            page->reveal();
            const std::vector<const Group*> bubbles = bubblesOf(*page);
            std::vector<Rect> boxes;
            const Record data = Record::load(game.folders.assets + "/comics/" + name + ".json");
            for (const Record& entry : data["images"].items()) {
                if (!entry.find("room")) continue;  // a panel or a sound word
                // The number of boxes so far is also the index of the next bubble, since entries
                // without a room add none. For a panel, a bubble, a sound word and a bubble, the
                // last entry reads bubble 1. This needs the order that bubblesOf keeps.
                const Group& bubble = *bubbles.at(boxes.size());
                expectRoom(bubble, entry);
                const Rect box = textOf(bubble).contentBounds();
                EXPECT_TRUE(game.screen.visible().contains(box));
                // Compares with the earlier boxes and adds the new one afterwards, so each pair is
                // checked once and no box meets itself.
                for (const Rect& other : boxes) EXPECT_TRUE(box.intersected(other).isEmpty());
                boxes.push_back(box);
            }
            EXPECT_FALSE(boxes.empty());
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
            // The limit makes a comic that never ends fail below instead of hanging the test. The
            // name is noted before the tap, which may turn the page; a page that takes two taps is
            // noted twice, which the set ignores.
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

    // A level without a comic, and one that has a comic with mod 0 but none with mod 1.
    for (const auto& [node, mod] : {std::pair{"level2", 0}, {"level1", 1}}) {
        prepareBattle(game, node, mod);
        winLevel(game, *game.nextBattle, 3);
        EXPECT_FALSE(ComixMenu::isShow(game, true) || ComixMenu::isShow(game, false)) << node;
    }
}

TEST(Comics, ATapTurnsAPageOnceItsLastPictureIsThere) {
    // At 0 and 2 seconds, plus 20 frames, the tap only completes the first page, so orkAttack
    // stays and tapToContinue appears. At 3 and 5 the pictures are already there, and the same tap
    // turns to mageReCall.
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
        // After 3 + 50 = 53 frames the played bubble is fully visible, and after 83 it has faded.
        // A revealed page has it at 0 both times. The reference taken above keeps the bubble
        // readable even if the page drops it.
        game.run(50);
        EXPECT_EQ(bubble->alpha, isSkipped ? 0 : 1);
        game.run(30);
        EXPECT_EQ(bubble->alpha, 0);
    }
}

}  // namespace
}  // namespace ravel
