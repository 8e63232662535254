// All that is paid for with gems, energy, money or a film, and what is given for nothing.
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

using Given = std::function<void(Walk&)>;
using Tap = std::vector<std::string>;

Given all(std::vector<Given> gifts) {
    return [gifts = std::move(gifts)](Walk& walk) {
        for (const Given& give : gifts) give(walk);
    };
}

void gems(Walk& walk) { walk.game().observer.dispatchEvent(ADD_GEM, 3000); }

void noEnergy(Walk& walk) {
    walk.game().observer.dispatchEvent(ADD_ENERGY, -walk.game().data.energy());
}

Given cards(const std::string& name, int count, CardKind kind = CardKind::Defender) {
    return [name, count, kind](Walk& walk) {
        for (int copy = 0; copy < count; ++copy) walk.game().cards.addNewCard({name, kind});
    };
}

Given open(const std::string& place) {
    return [place](Walk& walk) { walk.game().levels.addLevel(place); };
}

/// A place of the map is looked at first.
std::function<void(Walk&)> tap(Tap names) {
    return [names = std::move(names)](Walk& walk) {
        if (walk.game().levels.definitions.find(names.front())) walk.lookAt(names.front());
        for (const std::string& name : names) walk.tap(name);
    };
}

void forge(Walk& walk) {
    walk.lookAt("forge1");
    walk.tap("forge1");
    for (const char* slot : {"left slot", "right slot"}) walk.lay("Healer", walk.placeOf(slot));
    for (const char* button : {"forge", "skip wait"}) walk.tap(button);
}

void swap(Walk& walk) {
    walk.lookAt("changer1");
    walk.tap("changer1");
    walk.lay("Elf", walk.placeOf("slot"));
    for (const char* button : {"swap", "take"}) walk.tap(button);
}

/// Into its place in a room of the map, which he leaves then.
std::function<void(Walk&)> layInto(const char* room, const char* card, const char* place) {
    return [room, card, place](Walk& walk) {
        walk.tap(room);
        const auto unused = [&] {
            return std::ranges::count(walk.game().cards.cards(), card, &Card::name);
        };
        const auto before = unused();
        walk.lay(card, walk.placeOf(place));
        walk.expect(unused() < before, "the card lies there");
        walk.tap("buttons/close");
    };
}

void keys(Walk& walk) {
    TasksManager& quests = walk.game().tasks;
    quests.partsCount = quests.getMaxPartsCount();
}

void openKeyChest(Walk& walk) {
    walk.lookAt("heroTasks1");
    for (const char* name : {"heroTasks1", "key chest"}) walk.tap(name);
    const int chest = walk.game().tasks.currentChest;
    for (int taps = 0; taps < 12 && walk.game().tasks.currentChest == chest; ++taps)
        walk.tap("closed chest");
}

/// On the next step he may pick a card.
void climbToChoice(Walk& walk) {
    Game& game = walk.game();
    const NodeData& ladder = game.levels.getLevelDataFile("kazanova1");
    const auto steps = ladderSteps(game, ladder);
    while (!steps.at(game.levels.getLevelData(ladder.name)->counter).mainPrize)
        climbLadder(game, ladder);
}

void restingIsland(Walk& walk) {
    Game& game = walk.game();
    NodeRecord& island = *game.levels.addLevel("pudgeIslend1");
    island.progress = 2;
    island.time = game.data.getTime() + 20 * MINUTE;
}

/// The last day of a pass was a while ago, and its chest is still full.
void endedPass(Walk& walk) {
    walk.game().passes.add(PASS_NORMAL);
    walk.game().calendar.advance(40 * DAY);
}

/// One that has run out opens by itself, for the last time.
void buyOffer(Walk& walk) {
    walk.game().calendar.advance(Tour::PAST_ANY_OFFER);
    walk.game().observer.dispatchEvent(SHOW_MENU, MENU_COMIX_MAP);
    walk.waitFor("offer", ms(20'000));
    walk.tap("buy");
}

const Flows PAYING([] {
    const Given rich = gems;
    return std::vector<Flow>{
        {"forge", "level6", all({gems, cards("Healer", 4)}), forge},
        {"hero-level", "level6", rich, tap({"HERO_ROOM", "for gems"})},
        {"hero-reset", "level6", rich, tap({"HERO_ROOM", "reset skills", "pay"})},
        {.name = "hire",
         .save = "level6",
         .given = rich,
         .play = tap({"HERO_ROOM", "Hero4", "hire", "buy Hero4"}),
         .isOnceOnly = true},
        {"energy-film", "level6", all({gems, noEnergy}), tap({"energy"})},
        {"tired-start", "level6", all({gems, noEnergy}), tap({"level7", "startE", "pay", "start"})},
        {"card-shop", "level6", all({gems, open("cardsShop1")}),
         tap({"cardsShop1", "buy KnightHead"})},
        {"quest-skip", "level6", rich, tap({"heroTasks1", "skip 1", "pay"})},
        {.name = "quest-film",
         .save = "level6",
         .given = rich,
         .play = tap({"heroTasks1", "skip 1", "ad"}),
         .instead = tap({"heroTasks1", "skip 1", "pay"})},
        {.name = "reset-film",
         .save = "level6",
         .given = rich,
         .play = tap({"HERO_ROOM", "reset skills", "ad"}),
         .instead = tap({"HERO_ROOM", "reset skills", "pay", "train"})},
        {"gear", "level6", cards("KnightHead", 1, CardKind::Item),
         layInto("HERO_ITEMS_MENU", "KnightHead", "place head")},
        {"training", "level6", cards("WarriorArmor", 1, CardKind::Grade),
         layInto("UNIT_ITEMS_MENU", "WarriorArmor", "WARRIOR slot3")},
        {"slot-machine", "level6", open("adsSlot1"), tap({"adsSlot1", "film 1"})},
        {"key-chest", "level6", keys, openKeyChest},
        {.name = "hero-set",
         .save = "level6",
         .play = tap({"HERO_ITEMS_MENU", "buy"}),
         .isOnceOnly = true},
        {"gem-shop", "level6", {}, tap({"SHOP_MENU", "CATEGORY_GEMS", "com.tavrune.1gems"})},
        {"free-gems", "level6", {}, tap({"SHOP_MENU", "CATEGORY_GEMS", "free gems"})},
        {"pack",
         "level6",
         {},
         tap({"SHOP_MENU", "CATEGORY_PACKS", "info com.tavrune.gems1pack1", "buy"})},
        {"pass", "level6", {}, tap({"SHOP_MENU", "com.tavrune.battlepass_lite"})},
        {"pass-again", "level6", endedPass, tap({"SHOP_MENU", "com.tavrune.battlepass_lite"})},
        {.name = "offer", .save = "island3", .play = buyOffer, .isOnceOnly = true},
        {"ladder", "level6", {}, tap({"kazanova1", "climb"})},
        {"ladder-choice", "level6", climbToChoice, tap({"kazanova1", "climb"})},
        {"island-wait", "level6", all({gems, restingIsland}), tap({"pudgeIslend1", "pay"})},
        {"island-film", "level6", restingIsland, tap({"pudgeIslend1", "film"})},
        {"mine", "level6", {}, tap({"mine1"})},
        {"film-chest", "level6", {}, tap({"adsChest1"})},
        {"swap", "level6", all({open("changer1"), cards("Elf", 1)}), swap},
    };
});

}  // namespace
}  // namespace ravel::interrupter
