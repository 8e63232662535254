// Films everything that three bosses do: the king on his throne, the minotaur in his maze, and the
// clerk in the lagoon.
#include "backstage/tour/Extras.h"
#include "backstage/tour/StoryShows.h"
#include "model/levels/BattleSetup.h"

namespace ravel::chapters {
namespace {

/// Adds knights, so that the boss has somebody to attack.
void putKnights(GameEngine& battle) {
    for (const int line : {1, battle.way.getLinesCount()}) {
        const Path road = battle.way.getWay(line);
        for (const int share : {3, 5, 7}) putKnight(battle, road.point(road.size() * share / 10));
    }
}

void orcKing(Tour& tour) {
    openBattle(tour, "bigBoss");
    filmField(tour, "king-throne", ms(3000));
    putKnights(tour.battle());
    announceWave(tour.battle(), 2);
    filmField(tour, "king-ledge-and-goat", ms(24'000));
    openBattle(tour, "bigBoss");
    putKnights(tour.battle());
    announceWave(tour.battle(), 3);
    filmField(tour, "king-giant", ms(40'000));
    openBattle(tour, "bigBoss");
    putKnights(tour.battle());
    announceWave(tour.battle(), 12);
    filmField(tour, "king-loses-temper", ms(70'000));
    putKnights(tour.battle());
    filmField(tour, "king-walks", ms(60'000));
}

void octopus(Tour& tour) {
    openBattle(tour, "BossOctopus");
    readStory(tour, "octopus-office");
    for (const int wave : {1, 2, 4}) {
        putKnights(tour.battle());
        announceWave(tour.battle(), wave);
        filmField(tour, "octopus-wave-" + std::to_string(wave), ms(16'000));
    }
}

void maze(Tour& tour) {
    openScene(tour, "mazeBoss");
    filmField(tour, "maze-morning", ms(30'000));
    announceWave(tour.battle(), static_cast<int>(tour.battle().setup.balance.enemys.size()));
    filmField(tour, "maze-horace", ms(16'000));
}

const StoryShow KING{"bigBoss", orcKing, true};
const StoryShow OCTOPUS{"BossOctopus", octopus, true};
const StoryShow MAZE{"mazeBoss", maze, true};

}  // namespace
}  // namespace ravel::chapters
