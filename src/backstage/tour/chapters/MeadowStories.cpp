// Scenes in the battles of the meadows: a hut that sells a card and grants wishes, gossip on a
// hill, and a starfish in a hurry.
#include "backstage/tour/Extras.h"
#include "backstage/tour/StoryShows.h"
#include "battle/Waves.h"
#include "battle/ai/UnitOrders.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"

namespace ravel::chapters {
namespace {

void addOrcs(GameEngine& battle, Vec2 place) {
    for (const Vec2 aside : {Vec2{-25, 0}, {25, 10}, {0, -20}})
        battle.createMan({.type = SMALL_ORC, .position = place + aside});
}

GameUnit& hero(GameEngine& battle) {
    return **std::ranges::find_if(battle.manArray(),
                                  [](const GameUnit* man) { return man->isHero && !man->isDead; });
}

void hut(Tour& tour) {
    openBattle(tour, "level3");
    filmPlace(tour, "hut-rabbit", {200, 430}, ms(26'000));
    filmPlace(tour, "hut-hunter", {60, 500}, ms(12'000));
    announceWave(tour.battle(), 2);
    filmPlace(tour, "hut-orc", {200, 450}, ms(30'000));
    announceWave(tour.battle(), 4);
    filmPlace(tour, "hut-witch", {200, 430}, ms(18'000));
    addOrcs(tour.battle(), {140, 570});
    filmPlace(tour, "hut-beauty", {130, 500}, ms(8000));
}

void wishes(Tour& tour) {
    // The hut grants wishes only after it has sold its card. So the save is changed as if this had
    // happened.
    openBattle(tour, "level3");
    tour.game().data.markSeen("HELP_GIVE_RABITS");
    tour.game().saves.save();
    for (const char* wish : {"TrashHitSpell", "NinjaMonetSpell", "HealerHealSpell",
                             "ShamanNearTargetsAttackSpell", "GreenPandaSpell"}) {
        openBattle(tour, "level3");
        tour.wait(ms(9500));
        moveCommand(hero(tour.battle()), {250, 450}, {.isStayPoint = true});
        tour.wait(ms(8000));
        addOrcs(tour.battle(), {620, 420});
        tour.picture("wishes", ms(1500));
        tour.tap(wish);
        filmField(tour, wish, ms(8000));
    }
}

void hill(Tour& tour) {
    openBattle(tour, "level7");
    readStory(tour, "hill");
    addOrcs(tour.battle(), {GW - 50, 200});
    filmField(tour, "hill-gossip", ms(12'000));
}

void starfish(Tour& tour) {
    openBattle(tour, "newLand5");
    filmPlace(tour, "starfish-comes", {260, 160}, ms(8000));
    readStory(tour, "coast");
    filmPlace(tour, "starfish-runs", {500, 330}, ms(12'000));
    readStory(tour, "coast-after");
}

const StoryShow HUT{"level3", hut};
const StoryShow WISHES{"level3-wishes", wishes};
const StoryShow HILL{"level7", hill};
const StoryShow STARFISH{"newLand5", starfish};

}  // namespace
}  // namespace ravel::chapters
