// Scenes in the battles of the islands, with two captains, their cook, and a pirate.
#include "backstage/tour/Extras.h"
#include "backstage/tour/StoryShows.h"
#include "battle/GameEngine.h"
#include "battle/Waves.h"
#include "model/levels/LevelDefinitions.h"

namespace ravel::chapters {
namespace {

/// Adds knights, because the characters of the scenes need somebody to talk to.
void putKnights(GameEngine& battle) {
    for (const Vec2 aside : {Vec2{-120, 60}, {-40, 90}, {40, 60}, {120, 90}})
        putKnight(battle, SCREEN_CENTRE + aside);
}

/// Starts a battle on this field. Such fields have no waves in the data, because the game makes new
/// waves for each day. So the waves of another level are used.
void startLayout(Tour& tour, const std::string& layout) {
    tour.startAtMap();
    const LevelDefinitions& levels = tour.game().levelDefinitions;
    BattlePlan plan = levels.planOf(layout);
    plan.balance = levels.planOf("island1").balance;
    tour.enterBattle(std::move(plan));
}

void openLayout(Tour& tour, const std::string& layout) {
    startLayout(tour, layout);
    tour.waitFor("wave 1");
}

/// Two captains talk before the battle. In its last wave, heads fly in, and Tamsin comes.
void twoCaptains(Tour& tour) {
    openBattle(tour, "island1");
    readStory(tour, "captains");
    putKnights(tour.battle());
    announceWave(tour.battle(), tour.battle().waves().waveCount());
    readStory(tour, "raining-heads");
    filmPlace(tour, "heads", {900, GH / 2}, ms(8000));
    filmPlace(tour, "reader-arrives", {900, GH / 2}, ms(8000));
}

void quarrel(Tour& tour) {
    openBattle(tour, "island2");
    readStory(tour, "quarrel");
    putKnights(tour.battle());
    tour.battle().addMoney(1000);
    for (const std::size_t spot : {0, 1}) tour.chooseAtTower(spot, "Ninja");
    readStory(tour, "quarrel-towers");
    announceWave(tour.battle(), 3);
    readStory(tour, "quarrel-soldier");
    filmField(tour, "soldiers-laugh", ms(9000));
}

void cook(Tour& tour) {
    openLayout(tour, "pudge1");
    filmField(tour, "cook-comes", ms(6000));
    readStory(tour, "cook-talks");
    putKnights(tour.battle());
    tour.wait(ms(9000));
    filmPlace(tour, "cook-fetches", SCREEN_CENTRE, ms(2000));
    for (const char* layout : {"pudge2", "pudge3", "pudge4", "pudge5"}) {
        openLayout(tour, layout);
        tour.picture(layout);
    }
}

void pirate(Tour& tour) {
    startLayout(tour, "islendT1");
    filmField(tour, "pirate-lands", ms(9000));
    readStory(tour, "pirate-talks");
    filmPlace(tour, "pirate-leaves", {870, 350}, ms(16'000));
    readStory(tour, "giant-foot");
    for (const char* layout : {"islendT2", "islendT3", "islendT4"}) {
        openLayout(tour, layout);
        tour.picture(layout);
    }
}

const StoryShow CAPTAINS{"island1", twoCaptains};
const StoryShow QUARREL{"island2", quarrel};
const StoryShow COOK{"pudge", cook};
const StoryShow PIRATE{"islendT", pirate};

}  // namespace
}  // namespace ravel::chapters
