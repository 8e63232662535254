// Lessons that a new player gets on the map, from his first equipment to the Hard mode.
#include "backstage/tour/Tour.h"
#include "model/map/LevelBattle.h"
#include "model/map/LevelsManager.h"
#include "services/state/GameData.h"
#include "ui/Window.h"

namespace ravel::chapters {
namespace {

// Enters the win with three stars without playing the battle, then shows the map, where the
// lessons appear.
void winAndReturn(Tour& tour, const std::string& level) {
    Game& game = tour.game();
    winLevel(game, planLevel(game, level), 3);
    tour.show(MENU_COMIX_MAP);
}

void followGearLesson(Tour& tour) {
    winAndReturn(tour, "level1");
    tour.picture("you-have-gear", ms(6500));
    tour.tap(SCREEN_CENTRE);
    tour.picture("gear-is-here");
    tour.tap("HERO_ITEMS_MENU");
    tour.wait(ms(700));
    // The first visit is left after 700 ms, to show how the map calls the player back. The second
    // visit stays for the lesson itself.
    tour.pressBack();
    tour.picture("back-to-the-gear", ms(1500));
    tour.tap("HERO_ITEMS_MENU");
    tour.picture("gear-lesson", ms(3500));
    tour.tap(SCREEN_CENTRE);
    tour.picture("gear-lesson-drag", ms(1700));
    // Both ends of the drag are waited for and converted from their own coordinates to those of
    // the content.
    tour.drag(tour.waitFor("BaseballBat")->localToContent({}),
              tour.waitFor("place sword")->localToContent({}));
    tour.picture("gear-lesson-over", ms(1700));
    tour.tap(SCREEN_CENTRE);
    tour.picture("next-battle", ms(3000));
}

void followHardModeLesson(Tour& tour) {
    Game& game = tour.game();
    // Levels 1 and 2 have been won earlier in the chapter. These five get their progress directly,
    // and level8 is then won through winAndReturn, so that the map is shown after a fresh win.
    for (int level = 3; level <= 7; ++level)
        game.levels.addLevel("level" + std::to_string(level))->progress = 3;
    game.levels.addLevel("level8");
    winAndReturn(tour, "level8");
    tour.waitFor("tap to go on", ms(20'000));
    tour.picture("hard-mode", ms(2500));
    tour.tap("level1");
    tour.expect(game.data.hasSeen("HELP_USE_MODS"), "the lesson counts as read");
    tour.picture("where-he-was-sent", ms(1500));
    // The single tap on level1 above has to do both: end the lesson and reach the level beneath
    // it.
    tour.expect(isWindowOpen(game), "the tap that ends the lesson also opens the level");
}

void mapLessons(Tour& tour) {
    // Set before the map opens, since the whole chapter waits for lessons.
    tour.isShowHelp = true;
    tour.startAtMap();
    followGearLesson(tour);
    winAndReturn(tour, "level2");
    tour.waitFor("tap to go on", ms(20'000));
    tour.picture("new-workshop", ms(2500));
    tour.tap(SCREEN_CENTRE);
    tour.picture("workshop-without-cards", ms(1500));
    tour.pressBack();
    tour.picture("after-the-workshop", ms(2500));
    tour.tap("kazanova1");
    tour.wait(ms(1500));
    tour.pressBack();
    tour.picture("back-on-the-road", ms(2500));
    followHardModeLesson(tour);
}

const TourChapter CHAPTER{"map-lessons", mapLessons};

}  // namespace
}  // namespace ravel::chapters
