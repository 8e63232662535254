// A new player taps through the first comic and gets into the first battle. After its win he taps
// through the next comic. A second chapter pictures all pages.
#include "backstage/tour/Tour.h"
#include "battle/GameEngine.h"
#include "model/map/LevelBattle.h"
#include "screens/comics/ComicPage.h"
#include "services/Localization.h"
#include "services/events/ScreenEvents.h"

namespace ravel::chapters {
namespace {

void comics(Tour& tour) {
    tour.start();
    tour.waitFor("orkAttack");
    tour.picture("coming-in", ms(1500));
    tour.waitFor("tapToContinue");
    tour.picture("orkAttack", ms(2000));
    tour.tap(SCREEN_CENTRE);
    tour.tap(SCREEN_CENTRE);
    tour.picture("mageReCall-revealed", ms(100));
    tour.tap(SCREEN_CENTRE);
    tour.waitFor("the battle is built", [&] { return tour.app().battle() != nullptr; });
    tour.waitFor("the curtain has gone", [&] { return !tour.app().menus.isSwitching(); });
    tour.expect(tour.battle().tickCount() <= 1, "the battle has waited for the curtain");

    Game& game = tour.game();
    winLevel(game, *game.nextBattle, 3);
    game.observer.dispatchEvent(SHOW_MENU, MENU_MAP);
    const char* const pages[][2]{{"firstWin", "ja"}, {"dog", "ru"}, {"dogSteal", "de"}};
    for (const auto& [page, language] : pages) {
        game.texts.setLanguage(language);
        if (!tour.app().menus.isSwitching()) tour.tap(SCREEN_CENTRE);
        tour.waitFor(page);
        tour.tap(SCREEN_CENTRE);
        tour.picture(page, ms(100));
    }
    tour.tap(SCREEN_CENTRE);
    tour.waitFor("level1");
}

/// Pictures every page with all its panels and texts.
void comicPages(Tour& tour) {
    tour.startAtMap();
    Game& game = tour.game();
    for (const std::string& name : listFiles(game.folders.assets + "/comics", ".json")) {
        const auto page = game.stage.add<ComicPage>(game, name);
        page->reveal();
        tour.picture(name, ms(100));
        page->removeSelf();
    }
}

const TourChapter CHAPTER{"comics", comics};
const TourChapter PAGES{"comic-pages", comicPages, TourChapter::Shapes::One};

}  // namespace
}  // namespace ravel::chapters
