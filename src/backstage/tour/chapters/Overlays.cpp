// Messages over any screen: that there is no network, in three scripts, and the testers' log.
#include "backstage/tour/Tour.h"
#include "services/Localization.h"
#include "ui/LogOverlay.h"
#include "ui/Veils.h"

namespace ravel::chapters {
namespace {

void overlays(Tour& tour) {
    tour.startAtMap();
    Game& game = tour.game();
    for (const std::string language : {"ja", "uk", "de"}) {
        game.texts.setLanguage(language);
        const Ref<Group> message = getConnectionMessage(game, game.stage);
        tour.picture("no-internet-" + language);
        message->removeSelf();
    }

    const auto log = game.stage.add<LogOverlay>(game);
    game.debuger.showText("A line in green", Debuger::Ink::Green);
    tour.tap(Vec2{game.screen.left() + 10, 10});
    tour.expect(log->isOpen(), "the corner opens the log");
    tour.picture("log");
}

const TourChapter CHAPTER{"overlays", overlays};

}  // namespace
}  // namespace ravel::chapters
