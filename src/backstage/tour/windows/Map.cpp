// The windows of the map, and those between the map and a battle.
#include "backstage/tour/WordedWindows.h"
#include "model/levels/LevelDefinitions.h"
#include "model/map/LevelsManager.h"
#include "screens/comics/ComicPage.h"
#include "screens/comics/Words.h"
#include "screens/deck/SelectCardsMenu.h"
#include "screens/enemies/GuideMenu.h"
#include "screens/enemies/SpyMenu.h"
#include "screens/map/LockMenus.h"
#include "screens/map/MineMenu.h"
#include "screens/map/StartLevelMenu.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

using Cases = WordedWindow::Cases;

// Opens the windows around the map, each in a state worth checking. Where a window depends on the
// player's progress, its function first writes records or marks enemies as seen, and only then
// creates the window. The table at the end joins names, functions and cases; the cases for comics
// are the .json files in the comics folder, so a new page there is covered without a change here.
Cases comicPages(Game& game) { return listFiles(game.folders.assets + "/comics", ".json"); }

Ref<Node> comic(Showing& s) {
    const auto page = s.add<ComicPage>(s.game, s.caseName);
    // The page is revealed at once and given its prompt, so that all of its words can be checked
    // together.
    page->reveal();
    page->insert(makePrompt(s.game.texts));
    return page;
}

Ref<Node> guide(Showing& s) {
    for (const int type : {41, 49, 46, 90, 57, 80, 501, 58})
        s.game.data.markSeen(std::to_string(type));
    // The case itself must be seen too. Of the cases in the table only "50" is missing from the
    // list above, so it depends on this line.
    s.game.data.markSeen(s.caseName);
    return s.add<GuideMenu>(s.game, std::stoi(s.caseName));
}

/// The screen where the player fills his deck. A later level is used, because the screen then has
/// all buttons.
Ref<Node> deck(Showing& s) {
    s.game.levels.addLevel("level4");
    // The record exists only once addLevel() has run, so the order of these two lines matters.
    s.game.levels.getLevelData("level4")->progress = 1;
    return openScreen<SelectCardsMenu>(s);
}

/// Opens the window of a level where harder mode number `caseName` is the next one to win.
Ref<Node> harderLevel(Showing& s) {
    const std::string longestTitle = "spider5";  // in most languages
    s.game.levels.addLevel(longestTitle);
    NodeRecord& record = *s.game.levels.getLevelData(longestTitle);
    record.progress = 3;
    // The field counts the harder modes already won: case "1" stores 0 and case "2" stores 1,
    // which makes the mode in the case the next one.
    record.mod = std::stoi(s.caseName) - 1;
    // Two similar calls give different things: getLevelData() the player's record, which was
    // changed above, and getLevelDataFile() the fixed description of the place, which the window
    // takes.
    return s.add<StartLevelMenu>(s.game, s.game.levels.getLevelDataFile(longestTitle));
}

const WordedWindows MAP{
    WordedWindows::Over::Map,
    {
        {"level",
         [](Showing& s) {
             return s.add<StartLevelMenu>(s.game, s.game.levels.getLevelDataFile(s.caseName));
         },
         eachOf({"level1", "level7"})},
        {"harder-level", harderLevel, eachOf({"1", "2"})},
        {"mine",
         [](Showing& s) {
             s.game.levels.addLevel("mine1");
             return s.add<MineMenu>(s.game, s.game.levels.getLevelDataFile("mine1"));
         }},
        {"hero-lock",
         [](Showing& s) {
             NodeData lock;
             // This place is made by hand instead of being read from the levels. emplace() turns
             // its settings into a lock and returns it, so the hero can be set in the same
             // statement.
             lock.settings.emplace<node::Lock>().hero = "Hero2";
             return s.add<HeroBridgeMenu>(s.game, lock);
         }},
        {"card-lock",
         [](Showing& s) {
             // The first card keeps the default kind, while the second names its kind, so the
             // window is shown with both.
             return s.add<CardBridgeMenu>(
                 s.game, std::array<Card, 2>{{{"Knight"}, {"Ufo", CardKind::Magic}}});
         }},
        {"story",
         [](Showing& s) {
             return s.add<StoryMenu>(s.game, s.game.levels.getLevelDataFile("story_2face"));
         }},
        {"scout",
         [](Showing& s) {
             return s.add<SpyMenu>(s.game, s.game.levelDefinitions.planOf("newLand2"));
         }},
        {"guide", guide, eachOf({"41", "50", "58", "80", "90", "501"})},
        {"deck", deck},
        {"comic", comic, comicPages},
    }};

}  // namespace
}  // namespace ravel
