// Flows that pay with gems, energy, money or an ad, and flows that get something for free.
#include "backstage/interrupter/Flow.h"
#include "model/cards/CardManager.h"
#include "model/map/LevelsManager.h"
#include "model/map/MapDefinitions.h"
#include "model/map/PrizeLadder.h"
#include "model/quests/TasksManager.h"
#include "model/shop/PassManager.h"
#include "services/events/CardEvents.h"
#include "services/events/ScreenEvents.h"
#include "services/state/GameData.h"

namespace ravel::interrupter {
namespace {

using Setup = std::function<void(Walk&)>;
using Tap = std::vector<std::string>;

// The returned function owns the list, because it is called long after the table of flows has been
// built. The order matters where one step builds on another.
Setup inOrder(std::vector<Setup> gifts) {
    return [gifts = std::move(gifts)](Walk& walk) {
        for (const Setup& give : gifts) give(walk);
    };
}

void addGems(Walk& walk) { walk.game().observer.dispatchEvent(ADD_GEM, 3000); }

// Takes exactly what is there: with 30 energy it sends -30, which leaves none whatever the save
// contains.
void takeEnergy(Walk& walk) {
    walk.game().observer.dispatchEvent(ADD_ENERGY, -walk.game().data.energy());
}

// Adds each copy as a card of its own, so that cards can be dragged singly. The forge needs two of
// the same name.
Setup addCards(const std::string& name, int count, CardKind kind = CardKind::Defender) {
    return [name, count, kind](Walk& walk) {
        for (int copy = 0; copy < count; ++copy) walk.game().cards.addNewCard({name, kind});
    };
}

// Must run before the flow's taps, since `tapInTurn` and `swapCard` scroll to the place and tap
// it.
Setup openPlace(const std::string& place) {
    return [place](Walk& walk) { walk.game().levels.addLevel(place); };
}

/// Taps the objects one after the other. If the first is a place on the map, scrolls there before.
std::function<void(Walk&)> tapInTurn(Tap names) {
    // `names` must not be empty, because the first one is read without a test. Only that one is
    // looked up on the map; each later object must be on the screen once the tap before it has
    // taken effect.
    return [names = std::move(names)](Walk& walk) {
        if (walk.game().levels.definitions.find(names.front())) walk.lookAt(names.front());
        for (const std::string& name : names) walk.tap(name);
    };
}

void forgePair(Walk& walk) {
    walk.lookAt("forge1");
    walk.tap("forge1");
    // Both drags look for the card by name, so at least two Healers must be there. The flow adds
    // four beforehand.
    for (const char* slot : {"left slot", "right slot"}) walk.dragTo("Healer", walk.placeOf(slot));
    for (const char* button : {"forge", "skip wait"}) walk.tap(button);
}

// Needs the place `changer1` and a card named Elf; the flow `swap` adds both beforehand.
void swapCard(Walk& walk) {
    walk.lookAt("changer1");
    walk.tap("changer1");
    walk.dragTo("Elf", walk.placeOf("slot"));
    for (const char* button : {"swap", "take"}) walk.tap(button);
}

/// Drags the card into its slot in a room of the map, and leaves the room.
std::function<void(Walk&)> layInto(const char* room, const char* card, const char* place) {
    // Keeps only the pointers, so the three names must live as long as the flow. String literals
    // do.
    return [room, card, place](Walk& walk) {
        walk.tap(room);
        // Compares by name only, so all copies of the card are counted, including those that the
        // save already had.
        const auto countUnused = [&] {
            return std::ranges::count(walk.game().cards.cards(), card, &Card::name);
        };
        const auto before = countUnused();
        walk.dragTo(card, walk.placeOf(place));
        // Compares with the earlier number instead of a fixed one, because the save may hold
        // further copies. With one card before, none may be left. Without this test, a drag that
        // missed the slot would go unnoticed, since the room can be closed anyway.
        walk.expect(countUnused() < before, "the card is in the slot");
        walk.tap("buttons/close");
    };
}

// Writes the number directly, without an event, so that the flow begins with a full set and only
// has to open the chest.
void fillKeys(Walk& walk) {
    TasksManager& quests = walk.game().tasks;
    quests.partsCount = quests.getMaxPartsCount();
}

void openKeyChest(Walk& walk) {
    walk.lookAt("heroTasks1");
    for (const char* name : {"heroTasks1", "key chest"}) walk.tap(name);
    // The number of the chest tells when it has been opened: the loop taps until it changes. At
    // most 12 taps are made, so the loop ends even if the number stays the same.
    const int chest = walk.game().tasks.currentChest;
    for (int taps = 0; taps < 12 && walk.game().tasks.currentChest == chest; ++taps)
        walk.tap("closed chest");
}

/// Climbs until the next step of the ladder offers a choice of cards.
void climbToChoice(Walk& walk) {
    Game& game = walk.game();
    const NodeData& ladder = game.levels.getLevelDataFile("kazanova1");
    const auto steps = ladderSteps(game, ladder);
    // Reads the counter anew in each round, since climbing moves it, while the list of steps is
    // made only once. Stops in front of the step with the choice, so that the flow itself climbs
    // it. Such a step must still lie ahead.
    while (!steps.at(game.levels.getLevelData(ladder.name)->counter).mainPrize)
        climbLadder(game, ladder);
}

void restingIsland(Walk& walk) {
    Game& game = walk.game();
    NodeRecord& island = *game.levels.addLevel("pudgeIslend1");
    island.progress = 2;
    // Set relative to the game's present time, so the island still rests when the flow gets there.
    // The flow has 20 minutes of game time before the wait would be over.
    island.time = game.data.getTime() + 20 * MINUTE;
}

/// Adds a pass that has expired without its chest being emptied.
void endedPass(Walk& walk) {
    // The pass must be added before the calendar moves on; added afterwards, it would still be
    // valid.
    walk.game().passes.add(PASS_NORMAL);
    walk.game().calendar.advance(40 * DAY);
}

/// An expired offer opens by itself for the last time; buys it there.
void buyOffer(Walk& walk) {
    // The calendar moves first, so that the offer has already expired when the map appears.
    // Nothing is tapped to open it, so the flow waits up to 20 seconds for it and then buys.
    walk.game().calendar.advance(Tour::PAST_ANY_OFFER);
    walk.game().observer.dispatchEvent(SHOW_MENU, MENU_COMIX_MAP);
    walk.waitFor("offer", ms(20'000));
    walk.tap("buy");
}

// Entries without member names give the name, the save, the preparation and the play, in this
// order; `{}` means that nothing is prepared. Entries that set `isSoldOnce` or `alternative` name
// their members. The calls here only build functions, so no game is touched until a flow is
// played. All flows but `offer` start from the save `level6`, so whatever else they need, such as
// gems, cards or places, must come from the preparation.
const Flows PAYING([] {
    return std::vector<Flow>{
        {"forge", "level6", inOrder({addGems, addCards("Healer", 4)}), forgePair},
        {"hero-level", "level6", addGems, tapInTurn({"HERO_ROOM", "for gems"})},
        {"hero-reset", "level6", addGems, tapInTurn({"HERO_ROOM", "reset skills", "pay"})},
        {.name = "hire",
         .save = "level6",
         .beforehand = addGems,
         .play = tapInTurn({"HERO_ROOM", "Hero4", "hire", "buy Hero4"}),
         .isSoldOnce = true},
        {"energy-film", "level6", inOrder({addGems, takeEnergy}), tapInTurn({"energy"})},
        {"tired-start", "level6", inOrder({addGems, takeEnergy}),
         tapInTurn({"level7", "startE", "pay", "start"})},
        {"card-shop", "level6", inOrder({addGems, openPlace("cardsShop1")}),
         tapInTurn({"cardsShop1", "buy KnightHead"})},
        {"quest-skip", "level6", addGems, tapInTurn({"heroTasks1", "skip 1", "pay"})},
        {.name = "quest-film",
         .save = "level6",
         .beforehand = addGems,
         .play = tapInTurn({"heroTasks1", "skip 1", "ad"}),
         .alternative = tapInTurn({"heroTasks1", "skip 1", "pay"})},
        {.name = "reset-film",
         .save = "level6",
         .beforehand = addGems,
         .play = tapInTurn({"HERO_ROOM", "reset skills", "ad"}),
         .alternative = tapInTurn({"HERO_ROOM", "reset skills", "pay", "train"})},
        {"gear", "level6", addCards("KnightHead", 1, CardKind::Item),
         layInto("HERO_ITEMS_MENU", "KnightHead", "place head")},
        {"training", "level6", addCards("WarriorArmor", 1, CardKind::Grade),
         layInto("UNIT_ITEMS_MENU", "WarriorArmor", "WARRIOR slot3")},
        {"slot-machine", "level6", openPlace("adsSlot1"), tapInTurn({"adsSlot1", "film 1"})},
        {"key-chest", "level6", fillKeys, openKeyChest},
        {.name = "hero-set",
         .save = "level6",
         .play = tapInTurn({"HERO_ITEMS_MENU", "buy"}),
         .isSoldOnce = true},
        {"gem-shop", "level6", {}, tapInTurn({"SHOP_MENU", "CATEGORY_GEMS", "com.tavrune.1gems"})},
        {"free-gems", "level6", {}, tapInTurn({"SHOP_MENU", "CATEGORY_GEMS", "free gems"})},
        {"pack",
         "level6",
         {},
         tapInTurn({"SHOP_MENU", "CATEGORY_PACKS", "info com.tavrune.gems1pack1", "buy"})},
        {"pass", "level6", {}, tapInTurn({"SHOP_MENU", "com.tavrune.battlepass_lite"})},
        {"pass-again", "level6", endedPass,
         tapInTurn({"SHOP_MENU", "com.tavrune.battlepass_lite"})},
        {.name = "offer", .save = "island3", .play = buyOffer, .isSoldOnce = true},
        {"ladder", "level6", {}, tapInTurn({"kazanova1", "climb"})},
        {"ladder-choice", "level6", climbToChoice, tapInTurn({"kazanova1", "climb"})},
        {"island-wait", "level6", inOrder({addGems, restingIsland}),
         tapInTurn({"pudgeIslend1", "pay"})},
        {"island-film", "level6", restingIsland, tapInTurn({"pudgeIslend1", "film"})},
        {"mine", "level6", {}, tapInTurn({"mine1"})},
        {"film-chest", "level6", {}, tapInTurn({"adsChest1"})},
        {"swap", "level6", inOrder({openPlace("changer1"), addCards("Elf", 1)}), swapCard},
    };
});

}  // namespace
}  // namespace ravel::interrupter
