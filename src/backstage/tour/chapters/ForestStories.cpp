// Scenes in the battles of the magic forest, and the way in which a battle introduces new enemies.
#include "backstage/tour/StoryShows.h"
#include "battle/GameEngine.h"

namespace ravel::chapters {
namespace {

void tapThrough(Tour& tour) {
    while (tour.game().stage.find("tap to go on")) {
        tour.tap(SCREEN_CENTRE);
        tour.wait(ms(1200));
    }
}

void loneKnight(Tour& tour) {
    openBattle(tour, "magicForest2");
    tour.wait(ms(2500));
    tapThrough(tour);
    filmField(tour, "lone-knight", ms(14'000));
}

/// Three kinds of enemies appear for the first time, so the battle explains them one after the
/// other.
void newEnemies(Tour& tour) {
    tour.start("levelO3");
    tour.waitFor("new enemy");
    tour.wait(ms(2500));
    tapThrough(tour);
    tour.tap("new enemy");
    tour.picture("new-enemy");
    tour.expect(tour.battle().isPause(), "the battle is paused while the player reads");
    while (tour.game().stage.find("next")) {
        tour.tap("next");
        tour.wait(ms(900));
    }
    tour.tap("done");
    tour.wait(ms(900));
    tour.expect(!tour.battle().isPause(), "the battle goes on");
}

void oldTree(Tour& tour) {
    openScene(tour, "newOne5");
    filmField(tour, "old-tree-comes", ms(45'000));
    tapThrough(tour);
    filmField(tour, "old-tree-goes", ms(24'000));
}

void forgetfulTree(Tour& tour) {
    openBattle(tour, "magicForest6");
    tour.wait(ms(2500));
    tapThrough(tour);
    tour.battle().decide(true);
    tour.wait(ms(1500));
    tapThrough(tour);
    filmField(tour, "old-tree-forgets", ms(8000));
    tapThrough(tour);
    tour.waitFor("the battle ends", [&] { return tour.battle().result().has_value(); }, ms(20'000));
}

const StoryShow KNIGHT{"magicForest2", loneKnight};
const StoryShow ENEMIES{"levelO3-enemies", newEnemies};
const StoryShow TREE{"newOne5", oldTree};
const StoryShow LATER_TREE{"magicForest6", forgetfulTree};

}  // namespace
}  // namespace ravel::chapters
