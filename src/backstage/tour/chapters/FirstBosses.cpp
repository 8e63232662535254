// The king on his throne, the minotaur's maze and the clerk in the lagoon: films of all they do.
#include "backstage/tour/Tour.h"
#include "battle/units/GameUnit.h"
#include "services/constants/BattleRules.h"
#include "services/events/BattleEvents.h"
#include "services/state/GameData.h"

namespace ravel::chapters {
namespace {

/// Somebody for the boss to pick on.
void putKnights(GameEngine& battle) {
    for (const int line : {1, battle.way.getLinesCount()}) {
        const Path road = battle.way.getWay(line);
        for (const int share : {3, 5, 7}) {
            const Vec2 place = road.point(road.size() * share / 10);
            battle.createMan({.type = 100, .team = TEAM_PLAYER, .position = place});
        }
    }
}

/// As if that wave had been called.
void announce(GameEngine& battle, int wave) {
    const int count = static_cast<int>(battle.setup.balance.enemys.size());
    battle.game.observer.dispatchEvent(START_WAVE, {wave, count, battle.setup.level});
}

void film(Tour& tour, const std::string& name, int seconds) {
    constexpr int SHOTS = 36;
    const Vec2 size = tour.game().screen.visible().size();
    tour.film(name, {[] { return SCREEN_CENTRE; }, size, SHOTS, seconds * 30 / SHOTS});
}

void orcKing(Tour& tour) {
    tour.start("bigBoss");
    tour.waitFor("wave 1");
    film(tour, "king-throne", 3);
    putKnights(tour.battle());
    announce(tour.battle(), 2);
    film(tour, "king-ledge-and-goat", 24);
    tour.start("bigBoss");
    tour.waitFor("wave 1");
    putKnights(tour.battle());
    announce(tour.battle(), 3);
    film(tour, "king-giant", 40);
    tour.start("bigBoss");
    tour.waitFor("wave 1");
    putKnights(tour.battle());
    announce(tour.battle(), 12);
    film(tour, "king-loses-temper", 70);
    putKnights(tour.battle());
    film(tour, "king-walks", 60);
}

void octopus(Tour& tour) {
    tour.start("BossOctopus");
    tour.waitFor("wave 1");
    tour.picture("octopus-office", ms(2500));
    while (tour.game().stage.find("tap to go on")) {
        tour.tap(SCREEN_CENTRE);
        tour.wait(ms(1200));
    }
    for (const int wave : {1, 2, 4}) {
        putKnights(tour.battle());
        announce(tour.battle(), wave);
        film(tour, "octopus-wave-" + std::to_string(wave), 16);
    }
}

void maze(Tour& tour) {
    tour.start("mazeBoss");
    tour.waitFor("a battle", [&] { return tour.app().battle() != nullptr; });
    film(tour, "maze-morning", 30);
    announce(tour.battle(), static_cast<int>(tour.battle().setup.balance.enemys.size()));
    film(tour, "maze-horace", 16);
}

const TourChapter CHAPTER{"bosses-1",
                          [](Tour& tour) {
                              orcKing(tour);
                              octopus(tour);
                              maze(tour);
                          },
                          TourChapter::Shapes::One};

}  // namespace
}  // namespace ravel::chapters
