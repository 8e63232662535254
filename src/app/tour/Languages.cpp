// Every window with words in it, in each of the ten languages.
#include "app/tour/Chapters.h"
#include "screens/results/BattleMenus.h"
#include "screens/settings/Policy.h"
#include "screens/settings/RateMenu.h"
#include "screens/settings/SettingsMenu.h"
#include "services/Localization.h"

namespace ravel::chapters {
namespace {

void showWindows(Tour& tour, const std::string& language) {
    Game& game = tour.game();
    // The window is already on the stage when this is called, as the argument is evaluated first.
    // It is removed after its picture, so the next window doesn't lie over it.
    const auto show = [&](const std::string& name, const Ref<Node>& window) {
        tour.picture(language + "-" + name);
        window->removeSelf();
    };
    // The consent window needs something to call; here that does nothing.
    show("consent", game.stage.add<Policy>(game, [] {}));
    show("settings", game.stage.add<SettingsMenu>(game));
    show("rating", game.stage.add<RateMenu>(game));
    show("pause", game.stage.add<PauseMenu>(game, nullptr));
    show("victory", game.stage.add<WinMenu>(game, 3));
    show("defeat", game.stage.add<LoseMenu>(game));
}

}  // namespace

void languages(Tour& tour) {
    tour.startAtMap();
    for (const std::string_view code : LANGUAGES) {
        const std::string language(code);
        tour.game().texts.setLanguage(language);
        // The map is opened anew after the language is set, so that it is built with the new
        // texts.
        tour.game().observer.dispatchEvent(SHOW_MENU, MENU_COMIX_MAP);
        tour.picture(language + "-curtain", ms(1400));
        tour.waitFor("level1");
        showWindows(tour, language);
        tour.pressBack();
        tour.picture(language + "-quit");
        // Closes the question about quitting, so that the next language begins at the map again.
        tour.tap("no");
        tour.wait(ms(500));
    }
}

}  // namespace ravel::chapters
