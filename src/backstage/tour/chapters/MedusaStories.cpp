// Madame Marmora, all that she does to her guests, and the statues on the way to her.
#include "backstage/tour/StoryShows.h"
#include "battle/Waves.h"
#include "battle/units/GameUnit.h"
#include "services/constants/BattleRules.h"

namespace ravel::chapters {
namespace {

void putKnight(GameEngine& battle, Vec2 place) {
    battle.createMan({.type = 100, .team = TEAM_PLAYER, .position = place});
}

void approach(Tour& tour) {
    openBattle(tour, "meduza1");
    readStory(tour, "luggage");
    openBattle(tour, "meduza2");
    readStory(tour, "avenue");
    tour.picture("avenue-statues");
    openBattle(tour, "meduza3Mod2");
    tour.picture("garden-statues");
}

void medusa(Tour& tour) {
    openBattle(tour, "meduza3");
    readStory(tour, "medusa");
    GameEngine& battle = tour.battle();
    for (const Vec2 place : {Vec2{300, 420}, {420, 330}, {620, 440}, {760, 380}})
        putKnight(battle, place);
    announceWave(battle, 5);
    filmField(tour, "medusa-countdown", 12);
    filmField(tour, "medusa-strikes", 36);
    while (battle.waves().currentWave() < battle.waves().waveCount()) {
        battle.waves().startNextWave();
        tour.wait(ms(500));
    }
    battle.waves().startNextWave();
    filmField(tour, "medusa-dunstan", 30);
    tour.waitFor("tap to go on", ms(600'000));
    readStory(tour, "medusa-end");
    filmField(tour, "medusa-leaves", 3);
}

const StoryShow APPROACH{"medusa-statues", approach};
const StoryShow MEDUSA{"medusa", medusa, true};

}  // namespace
}  // namespace ravel::chapters
