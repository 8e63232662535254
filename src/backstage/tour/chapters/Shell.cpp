// What a player sees besides battles and the map: the logo, the curtain, the settings, the request
// for a rating, and the message about a damaged save. At the third start, the game asks for
// consent.
#include "backstage/tour/Tour.h"
#include "screens/settings/RateMenu.h"
#include "screens/settings/SettingsMenu.h"
#include "services/Localization.h"
#include "services/events/ScreenEvents.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"

namespace ravel::chapters {
namespace {

void waitBehindTheCurtain(Tour& tour) {
    tour.picture("logo");
    tour.waitFor("a tip is shown", [&] { return tour.game().stage.find("tip") != nullptr; });
    tour.picture("curtain", ms(600));
    tour.game().observer.dispatchEvent(UPLOAD_PROGRESS, 1);
    tour.picture("progress", ms(400));
    tour.picture("curtain-opens", ms(1250));
    tour.waitFor("orkAttack");
}

void consent(Tour& tour) {
    tour.waitFor("accept");
    tour.picture("consent", ms(1200));
    tour.tap("accept");
    tour.waitFor("orkAttack");
}

void changeSettings(Tour& tour) {
    Game& game = tour.game();
    game.stage.add<SettingsMenu>(game);
    tour.picture("settings");
    tour.tap("music");
    tour.tap("notifications");
    tour.expect(!game.data.isMusicOn && !game.data.notifications, "the switches are off");
    tour.picture("switched-off");
    tour.tap("buttons/close");
    tour.wait(ms(600));
}

void rateGame(Tour& tour) {
    Game& game = tour.game();
    RateMenu::check(game);
    tour.picture("rating", ms(1200));  // the window ignores earlier taps
    tour.tap("rate 4");
    tour.expect(game.data.hasSeen(RateMenu::RATE_DONE), "the rating is remembered");
    tour.picture("rated", ms(200));
}

void damageSave(Tour& tour) {
    tour.game().saves.flush();
    const std::string folder = tour.game().folders.documents;
    for (const std::string& file : listFiles(folder, ".dat")) {
        const auto failure = writeFile(folder + "/" + file + ".dat", "[{");
        tour.expect(!failure, "the save can be damaged");
    }
    tour.start();
    tour.waitFor("orkAttack");
    tour.picture("save-lost");
}

void shell(Tour& tour) {
    tour.start();
    waitBehindTheCurtain(tour);
    tour.start();
    tour.waitFor("orkAttack");
    tour.start();
    consent(tour);
    tour.startAtMap();
    changeSettings(tour);
    rateGame(tour);
    damageSave(tour);
}

const TourChapter CHAPTER{"shell", shell};

}  // namespace
}  // namespace ravel::chapters
