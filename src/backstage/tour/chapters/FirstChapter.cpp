// In each of the first ten battles, a player with many coins fights the wave with the most kinds of
// enemies.
#include <algorithm>

#include "backstage/tour/Tour.h"
#include "battle/GameEngine.h"
#include "battle/Waves.h"
#include "model/map/LevelsManager.h"
#include "model/map/MapDefinitions.h"

namespace ravel::chapters {
namespace {

std::size_t kindsIn(const Wave& wave) {
    WaveLine all;
    for (const WaveLine& line : wave) all.insert(all.end(), line.begin(), line.end());
    return recalculateArray(all).size();
}

void openBattleOf(Tour& tour, const std::string& node) {
    BattlePlan plan = tour.planWithoutScript(tour.game().levels.getLevelDataFile(node).level);
    // Puts the wave with the most kinds of enemies first, since fighting the earlier ones would
    // take too long.
    WaveTable& waves = plan.balance.enemys;
    std::iter_swap(waves.begin(), std::ranges::max_element(waves, {}, kindsIn));
    plan.deck = {{{"Knight"}, {"Elf"}, {"Shaman"}}};
    tour.enterBattle(std::move(plan));
    tour.waitFor("timeContriller/Play");
}

void firstChapter(Tour& tour) {
    tour.startAtMap();
    for (int number = 1; number <= 10; ++number) {
        const std::string node = "level" + std::to_string(number);
        openBattleOf(tour, node);
        tour.battle().addMoney(3000);
        std::size_t spot = 0;
        for (const char* line : {"Knight", "Elf", "Shaman"}) {
            tour.chooseAtTower(spot, line);
            ++spot;
        }
        tour.battle().waves().startNextWave();
        tour.picture(node, ms(14'000));
    }
}

const TourChapter CHAPTER{"first-chapter", firstChapter};

}  // namespace
}  // namespace ravel::chapters
