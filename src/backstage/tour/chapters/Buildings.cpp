// Uses all buildings of the map as a player would.
#include "backstage/tour/Tour.h"
#include "model/cards/CardManager.h"
#include "model/heroes/Equipment.h"
#include "model/map/LevelBattle.h"
#include "model/map/LevelsManager.h"
#include "model/map/PrizeLadder.h"
#include "model/quests/TasksManager.h"
#include "screens/map/MapMenu.h"
#include "services/events/BattleEvents.h"
#include "services/events/ScreenEvents.h"
#include "services/outside/AdNetwork.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"

namespace ravel::chapters {
namespace {

/// Taps the place. Then waits long enough for the next alert to slide in and show its text.
void tapPlace(Tour& tour, const std::string& place) {
    tour.tap(place);
    tour.wait(ms(6500));
}

void useMine(Tour& tour) {
    tour.lookAt("mine1");
    tour.picture("mine-full");
    // Read before the tap, because a full mine pays at once, without a window.
    const int gems = tour.game().data.gems();
    tapPlace(tour, "mine1");
    tour.expect(tour.game().data.gems() > gems, "a full mine pays at a tap");
    // The first tap has emptied the mine. After two hours, or 7200 seconds, the next tap leads to
    // the window with `getIt`.
    tour.game().calendar.advance(2 * 3600);
    tapPlace(tour, "mine1");
    tour.picture("mine");
    tour.tap("getIt");
    tour.picture("mine-taken");
    tour.pressBack();
    tour.wait(ms(1000));
}

void openChest(Tour& tour) {
    tour.lookAt("adsChest1");
    tour.picture("chest-closed");
    tour.tap("adsChest1");
    tour.wait(ms(7000));
    tour.picture("chest-prize", ms(4000));
    tour.pressBack();
    tour.wait(ms(1500));
    tour.picture("chest-open");
}

void useQuestBoard(Tour& tour) {
    Game& game = tour.game();
    tour.lookAt("heroTasks1");
    tapPlace(tour, "heroTasks1");
    tour.picture("quests");
    tour.pressBack();
    tour.wait(ms(1000));
    // Reports the event to the quests directly, so no battle has to be played. The board is closed
    // meanwhile and shows the result when it opens again.
    game.observer.dispatchEvent(KILL_GUN_4);
    tapPlace(tour, "heroTasks1");
    tour.picture("quest-done");
    tour.tap("quest 2");
    // Compares the total and not the gain, so no keys may have been earned before.
    tour.expect(game.tasks.partsCount == 2, "a quest that is done pays its keys");
    tour.picture("quest-claimed");
    // Sets the number of keys by hand instead of finishing more quests, then opens the board anew
    // before it taps the key chest.
    game.tasks.partsCount = 3;
    tour.pressBack();
    tour.wait(ms(1000));
    tapPlace(tour, "heroTasks1");
    tour.tap("key chest");
    // Stops as soon as `currentChest` moves on from 1. After 12 taps without success, the check
    // below fails.
    for (int tap = 0; tap < 12 && game.tasks.currentChest == 1; ++tap) tour.tap("closed chest");
    tour.expect(game.tasks.currentChest == 2, "quick taps open the chest");
    tour.picture("key-chest", ms(9000));
    for (int window = 0; window < 2; ++window) {
        tour.pressBack();
        tour.wait(ms(1000));
    }
}

void openAlbum(Tour& tour) {
    tour.tap("CARDS_MENU");
    tour.picture("album", ms(2500));
    tour.tap("defender_type");
    tour.picture("album-towers");
    tour.tap("yourCards");
    tour.picture("album-own", ms(1500));
    tour.pressBack();
    tour.wait(ms(1000));
}

void swapCards(Tour& tour) {
    tour.lookAt("changer1");
    tapPlace(tour, "changer1");
    tour.picture("stall", ms(1500));
    tour.drag(tour.placeOf("Elf"), tour.placeOf("slot"));
    tour.picture("stall-filled", ms(1000));
    tour.tap("swap");
    tour.wait(ms(7000));
    tour.picture("stall-new-card", ms(1500));
    tour.tap("take");
    tour.wait(ms(1500));
    tour.pressBack();
    tour.wait(ms(1000));
}

void forgeCard(Tour& tour) {
    // Two copies are granted because the forge has two slots, and `Hero1` puts the helmet on
    // before the forge opens. The `Ninja` cards aren't granted here, so the player must own them
    // already.
    const Card helmet{"KnightHead", CardKind::Item};
    tour.game().cards.grantCards(std::vector<CardRecord>(2, helmet));
    putOn(tour.game(), "Hero1", helmet);
    tour.lookAt("forge1");
    tapPlace(tour, "forge1");
    tour.picture("forge", ms(1500));
    // Fills both slots with the helmet first, then with `Ninja`. The second pair is the one in
    // place when `forge` is tapped.
    for (const char* card : {"KnightHead", "Ninja"}) {
        for (const char* slot : {"left slot", "right slot"}) {
            tour.drag(tour.placeOf(card), tour.placeOf(slot));
            tour.wait(ms(600));
        }
        tour.picture("forge-filled-" + std::string(card), ms(800));
    }
    tour.tap("forge");
    // Starts right after the tap, without settling. 12 shots with 2 frames between them cover 24
    // steps of the game.
    tour.film("forge-merges", {.centre = [] { return SCREEN_CENTRE; },
                               .size = {1024, 768},
                               .shots = 12,
                               .framesApart = 2});
    tour.picture("forge-working", ms(800));
    tour.tap("skip wait");
    tour.picture("forge-ready", ms(800));
    tour.tap("take");
    tour.wait(ms(1500));
    tour.pressBack();
    tour.wait(ms(1000));
}

// Must follow `forgeCard`: it taps the forge without scrolling, so the map must still be where
// that function left it. It also expects that the lesson hasn't been given yet, and `forgeCard`
// runs with help turned off.
void learnForging(Tour& tour) {
    Game& game = tour.game();
    for (int copy = 0; copy < 2; ++copy) game.cards.addNewCard({"Healer"});
    // Set in the game itself, since the tour's own flag counts only at a start. It must be on
    // before the forge opens, and it goes off again at the end so that the next buildings give no
    // lessons.
    game.data.isShowHelp = true;
    tour.tap("forge1");
    tour.picture("forge-hello", ms(2500));
    tour.tap(SCREEN_CENTRE);
    tour.picture("forge-lesson", ms(1700));
    for (const char* slot : {"left slot", "right slot"}) {
        tour.drag(tour.placeOf("Healer"), tour.placeOf(slot));
        tour.wait(ms(600));
    }
    tour.picture("forge-lesson-pair");
    tour.tap("forge");
    tour.picture("forge-lesson-wait", ms(1000));
    // Taken while the card is being forged. If `skip wait` cost anything, the number would differ
    // below.
    const int gems = game.data.gems();
    tour.pressBack();  // the player can't leave before the first card is ready
    tour.wait(ms(1500));
    tour.tap("skip wait");
    tour.picture("forge-lesson-card", ms(1000));
    tour.tap("take");
    tour.expect(game.data.gems() == gems && game.data.hasSeen("HELP_FORGE"),
                "the first wait is free");
    tour.picture("forge-lesson-over", ms(2000));
    game.data.isShowHelp = false;
    tour.pressBack();
    tour.wait(ms(1000));
}

void climbToTop(Tour& tour) {
    tour.lookAt("kazanova1");
    tour.picture("ladder-house");
    tapPlace(tour, "kazanova1");
    tour.picture("ladder", ms(1500));
    // Refers to the live record, so the conditions below see each change of `counter`.
    const auto& record = *tour.game().levels.getLevelData("kazanova1");
    for (int step = 1; step <= 5; ++step) {
        tour.tap("climb");
        // The counter follows the climb: 1 after the first ad, 5 after the last. It goes back to 0
        // when a prize is picked.
        tour.waitFor("the ad is over", [&] { return record.counter == step; });
        tour.wait(ms(1500));
        if (step == 1) tour.picture("ladder-step", ms(800));
    }
    tour.picture("ladder-choice", ms(4000));
    tour.tap(SCREEN_CENTRE);
    tour.expect(record.counter == 0, "the prize that was picked ends the climb");
    tour.picture("ladder-top", ms(6000));
    tour.pressBack();
    tour.picture("ladder-rests", ms(1500));
}

void buyCard(Tour& tour) {
    Game& game = tour.game();
    // `level8` is already on the map, added in `buildings`. The map is then opened again, and the
    // shop is expected there.
    winLevel(game, planLevel(game, "level8"), 3);
    game.observer.dispatchEvent(SHOW_MENU, MENU_COMIX_MAP);
    // Waits for the shop itself and not for the curtain. While another screen is shown, the cast
    // gives null and the wait goes on.
    tour.waitFor(
        "the shop opens",
        [&] {
            const auto* map = dynamic_cast<MapMenu*>(tour.app().menus.screen());
            return map && map->getLevelByName("cardsShop1");
        },
        ms(30'000));
    tour.lookAt("cardsShop1");
    tour.picture("card-shop-on-map");
    tapPlace(tour, "cardsShop1");
    tour.picture("card-shop", ms(1500));
    tour.tap("buy KnightHead");
    tour.picture("card-bought", ms(1300));
    tour.picture("card-home", ms(3500));
    tour.pressBack();
    tour.wait(ms(1000));
}

void useSlotMachine(Tour& tour) {
    // The slot machine is added only now. Its sign on the map appears and disappears with the real
    // time, so the earlier pictures would differ each time.
    tour.game().levels.addLevel("adsSlot1");
    // The start below replaces the running game, so the new place must be in the save by then.
    tour.game().saves.save();
    tour.startAtMap();
    // Looked up after the restart, because a reference into the earlier game would no longer be
    // valid.
    auto& record = *tour.game().levels.getLevelData("adsSlot1");
    record.coins = 450;
    record.isReady = false;
    // Makes the machine rest for 20 seconds, so that it can be pictured in this state first.
    record.time = tour.game().data.getTime() + 20;
    tour.lookAt("adsSlot1");
    tour.picture("slot-machine-on-map");
    tapPlace(tour, "adsSlot1");
    tour.picture("slot-machine-rests");
    // Skips only what is left of the rest. If 8 of the 20 seconds have passed, this advances the
    // calendar by 12.
    tour.game().calendar.advance(record.time - tour.game().data.getTime());
    tour.waitFor("the machine is ready", [&] { return record.isReady; });
    for (int reel = 1; reel <= 3; ++reel) {
        // Pictured at the second reel, so that one reel is paid and two aren't.
        if (reel == 2) tour.picture("slot-machine");
        tour.waitFor("an ad is ready", [&] { return tour.game().ads.isReady(); });
        tour.tap("film " + std::to_string(reel));
        // The controls count from 1 and the list from 0, so "film 1" belongs to `paidReels[0]`.
        tour.waitFor("the ad is over", [&] { return record.paidReels.at(reel - 1); });
        tour.wait(ms(1000));
    }
    tour.tap("spin");
    tour.picture("slot-machine-spins", ms(4300));  // from now on each reel can be stopped
    // The ads have set all three flags. The spin is over when none of them is set any more.
    tour.waitFor(
        "all reels have stopped", [&] { return std::ranges::count(record.paidReels, true) == 0; },
        ms(20'000));
    tour.wait(ms(1300));
    // With no settling time, this comes at once and skips the check of the controls.
    tour.picture("slot-machine-prize", {});
    tour.wait(ms(2000));
    // Raises the coins from 450 while the machine is still open. It is then closed and opened
    // again before `pack` is tapped.
    record.coins = 500;
    tour.pressBack();
    tour.wait(ms(1000));
    tour.tap("adsSlot1");
    tour.tap("pack");
    tour.picture("card-pack", ms(3000));
    for (int window = 0; window < 2; ++window) {
        tour.pressBack();
        tour.wait(ms(1000));
    }
}

// The first start only provides a game to which the places can be added. They are saved, and the
// second start builds a map that has them. The order of the visits matters: `learnForging` relies
// on `forgeCard`, and `useSlotMachine` comes last because it restarts the game.
void buildings(Tour& tour) {
    tour.startAtMap();
    for (const char* place : {"level5", "heroTasks1", "mine1", "adsChest1", "changer1", "forge1",
                              "kazanova1", "level8"})
        tour.game().levels.addLevel(place);
    tour.game().levels.addLevel("level6")->progress = 1;
    makeLadderFast(tour.game(), tour.game().levels.getLevelDataFile("kazanova1"));
    tour.game().saves.save();
    tour.startAtMap();
    useMine(tour);
    openChest(tour);
    useQuestBoard(tour);
    openAlbum(tour);
    forgeCard(tour);
    learnForging(tour);
    swapCards(tour);
    climbToTop(tour);
    buyCard(tour);
    useSlotMachine(tour);
}

const TourChapter CHAPTER{"buildings", buildings};

}  // namespace
}  // namespace ravel::chapters
