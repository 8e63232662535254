// Scenes in the battles of the badlands: the orcs' strike, flying lemonade bottles, a pad that
// swallows people, and a leg in a pond.
#include "backstage/tour/Extras.h"
#include "backstage/tour/StoryShows.h"
#include "battle/Waves.h"

namespace ravel::chapters {
namespace {

void strike(Tour& tour) {
    openBattle(tour, "newOne7");
    readStory(tour, "strike");
    tour.battle().waves().startNextWave();
    // The wave has been called just before, so the film covers its first 24 seconds.
    filmField(tour, "strike-march", ms(24'000));
    tour.picture("strike-placards");
}

void brewery(Tour& tour) {
    openBattle(tour, "levelO3");
    tour.wait(ms(2200));
    tour.picture("brewery");
    // Called only after the picture, which therefore shows the place before the wave.
    tour.battle().waves().startNextWave();
    tour.wait(ms(9000));
    filmField(tour, "brewery-bottles", ms(24'000));
}

void pad(Tour& tour) {
    // Both the knight and the orc are put on `PAD`, but the orc is filmed around `EXIT`.
    constexpr Vec2 PAD{552, 341}, EXIT{890, 240};
    openScene(tour, "levelQOM");
    GameEngine& battle = tour.battle();
    tour.wait(ms(6000));
    tour.picture("pad");
    putKnight(battle, PAD);
    filmField(tour, "pad-soldier", ms(5000));
    battle.createMan({.type = SMALL_ORC, .position = PAD});
    filmPlace(tour, "pad-dog", EXIT, ms(7000));
    filmField(tour, "pad-revenge", ms(7000));
    announceWave(battle, 1);
    filmField(tour, "pad-delivery", ms(8000));
}

void pond(Tour& tour) {
    openBattle(tour, "newLand1");
    tour.picture("pond");
    constexpr Vec2 LEG{466, 728};
    // `LEG` is in the coordinates of `subBackModel`, so it must be converted for the tap.
    // `filmPlace` takes it unconverted.
    tour.tap(tour.battle().subBackModel->localToContent(LEG));
    filmPlace(tour, "pond-leg", LEG, ms(1000));
}

// The level named here is the one that the function opens, and the same holds for the rows below.
const StoryShow STRIKE{"newOne7", strike};
const StoryShow BREWERY{"levelO3", brewery};
const StoryShow PAD{"levelQOM", pad};
const StoryShow POND{"newLand1", pond};

}  // namespace
}  // namespace ravel::chapters
