// The side battles of the map: their windows, fights and prizes.
#include "backstage/tour/StoryShows.h"
#include "backstage/tour/Tour.h"
#include "battle/GameEngine.h"
#include "battle/Waves.h"
#include "model/map/Arenas.h"
#include "model/map/IslandRuns.h"
#include "model/map/LevelsManager.h"
#include "model/map/NodeData.h"
#include "model/map/TimeEvents.h"
#include "screens/cards/ShowCardsMenu.h"
#include "services/saves/LoadSave.h"

namespace ravel::chapters {
namespace {

// Looks for the chest by its type and only among the direct children of the stage; one nested
// deeper would not be found.
bool isChestShown(const Tour& tour) {
    return std::ranges::any_of(tour.game().stage.children(), [](const Ref<Node>& node) {
        return std::dynamic_pointer_cast<ShowCardsMenu>(node) != nullptr;
    });
}

/// Goes from the window of a place through the deck into the battle of this place.
void startFight(Tour& tour, const std::string& picture) {
    // The button is tapped only if it is there, because borrowHeroes has already tapped it on the
    // way into the outpost.
    if (tour.game().stage.find("startE")) tour.tap("startE");
    tour.waitFor("start");
    tour.picture(picture + "-deck", ms(2000));
    tour.tap("start");
    tour.wait(ms(1500));
    // If an earlier prize was a tower card, the deck has a free slot for it, and the game asks
    // whether to start anyway.
    if (tour.game().stage.find("yes")) tour.tap("yes");
    // Both conditions are needed: a battle may exist while the screens are still switching, and a
    // picture taken then could show the change instead of the field.
    tour.waitFor("the battle is shown",
                 [&] { return tour.app().battle() && !tour.app().menus.isSwitching(); });
    tour.picture(picture + "-battle", ms(2000));
}

// Waits up to 40 seconds, as the button appears only after the end of the battle has been played.
// Returns once the screens have stopped switching, so that the caller can tap the map at once.
void leaveResult(Tour& tour, const std::string& picture) {
    tour.waitFor("continueBig", ms(40'000));
    tour.picture(picture, ms(1500));
    tour.tap("continueBig");
    tour.waitFor("the map is shown", [&] { return !tour.app().menus.isSwitching(); });
}

/// Enters the battle and returns to the map. The script ends the battle with a win at once.
void winFight(Tour& tour, const std::string& picture, bool hasChest = false) {
    startFight(tour, picture);
    tour.battle().decide(true);
    // The chest comes before the result and lies over it, so it has to be closed with a back press
    // before leaveResult can go on. Only callers who know that a chest is due pass true; for them
    // a missing chest ends in a timeout.
    if (hasChest) {
        tour.waitFor("the chest opens", [&] { return isChestShown(tour); }, ms(40'000));
        tour.picture(picture + "-chest", ms(4000));
        tour.pressBack();
    }
    leaveResult(tour, picture + "-won");
}

void borrowHeroes(Tour& tour) {
    tour.tap("startE");
    tour.waitFor("Hero5");
    tour.picture("outpost-offers-heroes", ms(1500));
    for (const char* hero : {"Hero5", "Hero6"}) {
        tour.tap(hero);
        tour.wait(ms(8000));
    }
}

// Follows one outpost through three states: it calls for help, rests after the win, and falls when
// it has been left alone for days. Each state is pictured both on the map or in its window, so the
// order of the steps matters.
void holdOutpost(Tour& tour) {
    tour.lookAt("avanpost1");
    tour.picture("outpost-calls");
    tour.tap("avanpost1");
    tour.picture("outpost", ms(1500));
    borrowHeroes(tour);
    winFight(tour, "outpost");
    tour.lookAt("avanpost1");
    tour.picture("outpost-rests");
    tour.tap("avanpost1");
    tour.picture("outpost-resting", ms(1500));
    tour.pressBack();
    // Writes the best day straight into the record and moves the calendar by three days, instead
    // of playing that long. The pause afterwards gives the map time to notice before the next tap.
    tour.game().levels.getLevelData("avanpost1")->bestDay = 9;
    tour.game().calendar.advance(3 * DAY);
    tour.wait(ms(1500));
    tour.tap("avanpost1");
    tour.picture("outpost-fallen", ms(1500));
    tour.pressBack();
    tour.wait(ms(1000));
}

// Shows the island free, won once and waiting, and at last won for good. The win count and the
// progress are written into the record, which spares the tour the many fights in between.
void landOnIsland(Tour& tour) {
    Game& game = tour.game();
    tour.lookAt("pudgeIslend1");
    tour.picture("island-free");
    // Set before the tap, so that the window opens with two wins already on record.
    game.levels.getLevelData("pudgeIslend1")->winCount = 2;
    tour.tap("pudgeIslend1");
    tour.wait(ms(700));
    tour.pictureWithoutTextCheck("island-last-prizes");
    tour.picture("island", ms(3000));
    tour.tap("chest 6");
    tour.picture("island-chest-told", ms(1500));
    tour.pressBack();
    tour.wait(ms(1000));
    const bool hasChest = true;
    winFight(tour, "island", hasChest);
    tour.lookAt("pudgeIslend1");
    tour.picture("island-shut");
    tour.tap("pudgeIslend1");
    tour.picture("island-waiting", ms(3000));
    tour.tap("film");
    tour.wait(ms(7000));
    tour.picture("island-wait-shortened");
    tour.pressBack();
    tour.wait(ms(1000));
    // Progress equal to the length of the win list means that no prize is left: with 50 entries,
    // it becomes 50, one past the last index.
    NodeRecord& island = *game.levels.getLevelData("pudgeIslend1");
    island.progress = static_cast<int>(game.levels.getLevelDataFile(island.name).win.size());
    // The map is shown anew after the record has changed, and the story of the finished island is
    // read there before the camera looks at the place.
    tour.show(MENU_COMIX_MAP);
    readStory(tour, "island-told");
    tour.lookAt("pudgeIslend1");
    tour.picture("island-won-for-good");
}

void enterGate(Tour& tour) {
    Game& game = tour.game();
    const NodeData& gate = game.levels.getLevelDataFile("timeEvent1");
    tour.lookAt(gate.name);
    tour.picture("gate-open");
    game.levels.getLevelData(gate.name)->winCount = 1;
    tour.tap(gate.name);
    tour.picture("gate", ms(3000));
    tour.tap("chest 4");
    tour.picture("gate-chest-told", ms(1500));
    tour.pressBack();
    tour.wait(ms(1000));
    startFight(tour, "gate");
    tour.battle().decide(true);
    // The offer has to be non-empty before front() is called on it below. It is filled only some
    // time after the battle has been decided.
    tour.waitFor("the prize is offered", [&] { return !eventOffer(game, gate).empty(); });
    const std::string card = eventOffer(game, gate).front();
    // The name of the offered card is also the name of its button, so the same string is waited
    // for and tapped. Being offered and being on the stage are two separate moments.
    tour.waitFor(card, ms(40'000));
    tour.picture("gate-choice", ms(4000));
    tour.tap(card);
    tour.waitFor("the chest opens", [&] { return isChestShown(tour); }, ms(40'000));
    tour.picture("gate-chest", ms(4000));
    tour.pressBack();
    leaveResult(tour, "gate-won");
    // Four hours later the gate is pictured as closed. The calendar is shared by the whole
    // chapter, so this adds to the three days that holdOutpost has already moved it.
    game.calendar.advance(4 * HOUR);
    tour.lookAt(gate.name);
    tour.picture("gate-closed", ms(1500));
}

void fightInArena(Tour& tour) {
    Game& game = tour.game();
    tour.lookAt("survivalLevel1");
    tour.picture("arena-on-the-map");
    tour.tap("survivalLevel1");
    tour.picture("arena", ms(3000));
    tour.tap("ranking");
    tour.picture("arena-ranking", ms(1500));
    tour.pressBack();
    tour.wait(ms(1000));
    startFight(tour, "arena");
    // Written while the battle runs, so that the run ends with an earlier score of 1 on record.
    game.levels.getLevelData("survivalLevel1")->score = 1;
    tour.battle().waves().startNextWave();
    tour.wait(ms(20'000));
    tour.picture("arena-fight");
    // An arena run ends with a defeat, here and in endLongArenaRun; neither of them decides for a
    // win.
    tour.battle().decide(false);
    leaveResult(tour, "arena-result");
}

/// Ends an arena run at wave 60. The player gets all prizes that he has earned until then.
void endLongArenaRun(Tour& tour) {
    Game& game = tour.game();
    const NodeData& arena = game.levels.getLevelDataFile("survivalLevel2");
    // This arena is not among the places that sideBattles adds, so its record has to be made
    // before the battle is prepared.
    game.levels.addLevel(arena.name);
    prepareArena(game, arena);
    // Works on a copy and then swaps the pointer, so the plan that prepareArena made stays as it
    // was for whoever else holds it. This must happen before the battle screen is shown, which
    // starts from nextBattle.
    BattlePlan late = *game.nextBattle;
    late.startWave = 60;
    game.nextBattle = std::make_shared<BattlePlan>(std::move(late));
    tour.show(MENU_COMIX_GAME);
    tour.battle().decide(false);
    tour.waitFor("continueBig", ms(40'000));
    tour.wait(ms(8000));
    leaveResult(tour, "arena-held-long");
}

void showGiants(Tour& tour) {
    Game& game = tour.game();
    NodeRecord& island = *game.levels.addLevel("pudgeIslend2");
    // The progress stands for the day and must be set before prepareIsland plans the battle. Each
    // round shows the battle screen again, and the former battle is left undecided.
    for (const int day : {4, 24, 44}) {
        island.progress = day;
        prepareIsland(game, game.levels.getLevelDataFile(island.name));
        tour.show(MENU_COMIX_GAME);
        tour.picture("giant-after-" + std::to_string(day), ms(1500));
    }
}

// Wins the battle, then plays the duel that follows it, turn by turn, until the battle has a
// result. The loop relies on the result being still empty after decide(true).
void playGiantDuel(Tour& tour) {
    tour.start("islendT5");
    tour.waitFor("the battle is shown",
                 [&] { return tour.app().battle() && !tour.app().menus.isSwitching(); });
    tour.battle().decide(true);
    filmField(tour, "duel-begins", ms(14'000));
    const auto isOver = [&] { return tour.battle().result().has_value(); };
    // Strikes and blocks alternate, beginning with a strike: turn 0 taps "strike 1", turn 1 "block
    // 1", turn 2 "strike 1" again. The count has to stay in step with the game, because only the
    // button of the expected turn is waited for.
    for (int turn = 0; !isOver(); ++turn) {
        const bool isPlayers = turn % 2 == 0;
        const char* button = isPlayers ? "strike 1" : "block 1";
        tour.waitFor(
            "the next turn", [&] { return isOver() || tour.game().stage.find(button); },
            ms(60'000));
        // The wait also ends when the duel is over. Then there is no button left to tap, so the
        // result has to be asked once more. Pictures and films are made for the first strike and
        // the first block only.
        if (isOver()) break;
        if (turn < 2) tour.picture(isPlayers ? "duel-strike" : "duel-block", ms(1500));
        tour.tap(button);
        if (turn < 2) filmField(tour, isPlayers ? "duel-strikes" : "duel-blocks", ms(2000));
    }
    tour.picture("duel-result", ms(4000));
}

void sideBattles(Tour& tour) {
    tour.startAtMap();
    LevelsManager& levels = tour.game().levels;
    // Opens all places that the first four visits need, each with progress 0, whatever it had
    // before.
    for (const char* place : {"level2", "level3", "level4", "avanpost1", "pudgeIslend1",
                              "survivalLevel1", "timeEvent1"})
        levels.addLevel(place)->progress = 0;
    tour.game().saves.save();
    // Starts again after saving, so that the map is built with the places just added.
    tour.startAtMap();
    holdOutpost(tour);
    landOnIsland(tour);
    enterGate(tour);
    fightInArena(tour);
    endLongArenaRun(tour);
    showGiants(tour);
    playGiantDuel(tour);
}

const TourChapter CHAPTER{"side-battles", sideBattles};

}  // namespace
}  // namespace ravel::chapters
