// The islands' captains, their cook, and what comes out of the sea.
#include "backstage/tour/StoryShows.h"
#include "battle/GameEngine.h"
#include "battle/towers/Tower.h"
#include "battle/units/GameUnit.h"
#include "battle/Waves.h"
#include "services/constants/BattleRules.h"

namespace ravel::chapters {
namespace {

/// Somebody for the scenes to talk to.
void putKnights(GameEngine& battle) {
    for (const Vec2 aside : {Vec2{-120, 60}, {-40, 90}, {40, 60}, {120, 90}}) {
        battle.createMan(
            {.type = 100, .team = TEAM_PLAYER, .position = SCREEN_CENTRE + aside});
    }
}

void twoCaptains(Tour& tour) {
    openBattle(tour, "island1");
    readStory(tour, "captains");
    putKnights(tour.battle());
    announceWave(tour.battle(), tour.battle().waves().waveCount());
    readStory(tour, "raining-heads");
    filmField(tour, "reader-arrives", 16);
}

void quarrel(Tour& tour) {
    openBattle(tour, "island2");
    readStory(tour, "quarrel");
    putKnights(tour.battle());
    tour.battle().addMoney(1000);
    for (const std::size_t spot : {0, 1}) tour.choose(spot, "Ninja");
    readStory(tour, "quarrel-towers");
    announceWave(tour.battle(), 3);
    readStory(tour, "quarrel-soldier");
    filmField(tour, "soldiers-laugh", 9);
}

void cook(Tour& tour) {
    openBattle(tour, "pudge1");
    filmField(tour, "cook-comes", 6);
    readStory(tour, "cook-talks");
    putKnights(tour.battle());
    filmField(tour, "cook-fetches", 18);
    for (const char* layout : {"pudge2", "pudge3", "pudge4", "pudge5"}) {
        openBattle(tour, layout);
        tour.picture(layout);
    }
}

void pirate(Tour& tour) {
    openBattle(tour, "islendT1");
    filmField(tour, "pirate-lands", 8);
    readStory(tour, "pirate-talks");
    filmField(tour, "pirate-leaves", 16);
    readStory(tour, "giant-foot");
    for (const char* layout : {"islendT2", "islendT3", "islendT4"}) {
        openBattle(tour, layout);
        tour.picture(layout);
    }
}

const StoryShow CAPTAINS{"island1", twoCaptains};
const StoryShow QUARREL{"island2", quarrel};
const StoryShow COOK{"pudge", cook};
const StoryShow PIRATE{"islendT", pirate};

}  // namespace
}  // namespace ravel::chapters
