// Screens that players can't reach: the testers' tools, the account row, the title screen with its
// slots, and the credits.
#include "backstage/tour/Tour.h"
#include "battle/GameEngine.h"
#include "model/map/LevelsManager.h"
#include "screens/map/StartLevelMenu.h"
#include "screens/sidebattles/StartEventMenu.h"
#include "screens/start/CreditsMenu.h"
#include "services/events/ScreenEvents.h"
#include "services/state/GameData.h"

namespace ravel::chapters {
namespace {

void useAccountRow(Tour& tour) {
    tour.tap("buttons/settings");
    tour.picture("account");
    tour.tap("player name");
    tour.wait(ms(500));
    // The whole name arrives as one key event, after half a second in which the field can open.
    // The comparison below wants exactly the same text.
    tour.game().stage.key(
        {.name = Key::Name::Characters, .isDown = true, .characters = "Soup Knight"});
    tour.picture("name");
    tour.tap("yes");
    tour.expect(tour.game().data.displayName == "Soup Knight", "the name is kept");
    tour.wait(ms(900));
    tour.tap("games");
    tour.picture("no-server");
    tour.tap("yes");
    tour.wait(ms(900));
}

void useTesterTools(Tour& tour) {
    Game& game = tour.game();
    // Drags upwards by 230, which brings the tools further down the list into view.
    tour.drag({GW / 2 - 230, 480}, {GW / 2 - 230, 250});
    tour.picture("tester-tools", ms(1200));
    tour.tap("Save");
    tour.picture("saved-here");
    tour.tap("yes");
    tour.wait(ms(900));
    tour.tap("Show All");
    tour.picture("show-all");
    tour.tap("yes");
    // Being done in the data comes before being seen: the windows have to be closed before
    // "level10" can be found on the map. chooseSlots needs this progress later to recognise the
    // first slot.
    tour.waitFor("all is open", [&] { return game.levels.isDone("level10"); });
    tour.wait(ms(5000));
    tour.closeWindows();
    tour.waitFor("level10");
    tour.picture("all-open");
}

// Puts both windows on the stage directly, without looking for their places on the map. The first
// is only pictured, the second used to win a level with all three stars, and last a running battle
// is won from its pause.
void winByTesterButtons(Tour& tour) {
    Game& game = tour.game();
    game.stage.add<StartEventMenu>(game, game.levels.getLevelDataFile("timeEvent1"));
    tour.wait(ms(1500));
    tour.pictureWithoutTextCheck("tester-row");
    tour.pressBack();
    game.stage.add<StartLevelMenu>(game, game.levels.getLevelDataFile("level10"));
    tour.picture("win-it");
    tour.tap("buy");
    tour.tap("yes");
    tour.waitFor("every star", [&] { return game.levels.getProgress("level10") == 3; });
    tour.start("level4");
    tour.tap("timeContriller/Pause");
    tour.picture("win-level");
    tour.tap("startBattle");
    tour.tap("yes");
    tour.waitFor("a victory", [&] {
        const auto& result = tour.battle().result();
        // The result is empty until the battle ends, so it is tested before it is read. A defeat
        // keeps the wait going until it times out.
        return result && result->isWon;
    });
}

void chooseSlots(Tour& tour) {
    tour.start({}, std::string(MENU_START.name));
    tour.waitFor("start");
    Game& game = tour.game();
    tour.expect(game.data.isFullScrin, "the title fills the screen");
    tour.picture("title");
    tour.tap("buttons/normalScreen");
    tour.expect(!game.data.isFullScrin, "the game is in a window");
    tour.tap("start");
    tour.tap("new 2");
    tour.waitFor("orkAttack");

    // Called up by event while the new game of slot 2 runs; the way back leads to the title, where
    // the slots can be opened again.
    game.observer.dispatchEvent(SHOW_MENU, CREDITS_MENU);
    tour.waitFor("buttons/left");
    tour.picture("credits");
    tour.tap("buttons/left");
    tour.tap("start");
    // Deleting takes two taps, and "new 2" shows that the slot is empty again. Slot 1 is opened
    // afterwards, to prove that its neighbour's end did it no harm.
    tour.tap("delete 2");
    tour.picture("slots");
    tour.tap("yes 2");
    tour.waitFor("new 2");
    tour.tap("continue 1");
    tour.waitFor("level10");
    tour.expect(game.levels.isDone("level10"), "the first slot has kept its game");
}

void spareScreens(Tour& tour) {
    // The flags are set before the map starts, so that the testers' rows and buttons are there
    // from the beginning.
    tour.flags() = {.isTest = true, .isTestMode = true};
    tour.startAtMap();
    useAccountRow(tour);
    useTesterTools(tour);
    winByTesterButtons(tour);
    // Back to the usual flags before the title screen, which is started anew in chooseSlots.
    tour.flags() = {};
    chooseSlots(tour);
}

const TourChapter CHAPTER{"spare-screens", spareScreens, TourChapter::Shapes::One};

}  // namespace
}  // namespace ravel::chapters
