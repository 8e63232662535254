// The boss Madame Marmora with all her attacks, and the statues on the way to her.
#include "backstage/tour/Extras.h"
#include "backstage/tour/StoryShows.h"
#include "battle/Waves.h"

namespace ravel::chapters {
namespace {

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
    // Removes whoever is left after the talk, so that the new knight stands alone at the place
    // that is filmed.
    clearField(battle);
    constexpr Vec2 MODEL{620, 440};
    putKnight(battle, MODEL);
    announceWave(battle, 5);
    filmPlace(tour, "medusa-countdown", MODEL, ms(12'000));
    for (const char* move : {"medusa-move-1", "medusa-move-2", "medusa-move-3", "medusa-move-4"}) {
        // Each move gets a new knight. The wait below asks this knight for the mark, so a mark
        // from the move before can't end it too early.
        clearField(battle);
        const GameUnit& model = putKnight(battle, MODEL);
        tour.waitFor(
            "the knight is marked", [&] { return model.getEffect("anim/Danger") != nullptr; },
            ms(60'000));
        // The film covers the time from about 6.8 to 9.8 seconds after the mark is seen.
        tour.wait(ms(6800));
        filmPlace(tour, move, MODEL, ms(3000));
    }
}

/// Sir Dunstan comes with the last wave, and stands where Madame Marmora looks.
void mirror(Tour& tour) {
    openBattle(tour, "meduza3");
    readStory(tour, "medusa");
    GameEngine& battle = tour.battle();
    const Waves& waves = battle.waves();
    // Hurries through the waves until the last one is the current one and isWaveGoTime holds as
    // well. Clearing the field in each pass keeps the enemies of the skipped waves from piling up.
    while (waves.currentWave() < waves.waveCount() || !waves.isWaveGoTime()) {
        clearField(battle);
        battle.waves().startNextWave();
        tour.wait(ms(500));
    }
    filmField(tour, "dunstan-comes", ms(16'000));
    readStory(tour, "medusa-end");
    filmField(tour, "medusa-leaves", ms(3000));
}

const StoryShow APPROACH{"medusa-statues", approach};
const StoryShow MEDUSA{"medusa", medusa, true};
const StoryShow MIRROR{"medusa-mirror", mirror, true};

}  // namespace
}  // namespace ravel::chapters
