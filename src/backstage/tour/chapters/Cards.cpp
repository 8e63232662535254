// A developer looks at the cards, and a player lays out his deck.
#include "backstage/tour/Tour.h"
#include "model/cards/CardManager.h"
#include "services/state/GameData.h"
#include "ui/CardTray.h"

namespace ravel::chapters {
namespace {

void look(Tour& tour) {
    tour.tap("page Cards");
    for (const std::string card : {"Knight", "KnightHead", "RabitFall", "G50"}) {
        tour.tap("show " + card);
        tour.picture(card);
        if (card == "Knight") {
            tour.tap("level 7");
            tour.tap("KnightStunSpell");
            tour.picture("Knight 7");
        }
        tour.tap("buttons/close");
        tour.wait(ms(600));
    }
    tour.tap("Gems or film");
    tour.picture("gems or film");
    tour.tap("buttons/close");
    tour.wait(ms(600));
    tour.tap("Reveal");
    tour.picture("flying", ms(500));
    tour.picture("turned", ms(900));
    tour.picture("all there", ms(10'000));
}

void drag(Tour& tour) {
    tour.tap("page Tray");
    tour.picture("tray");
    const Vec2 head = tour.waitFor("slot head")->localToContent({});
    tour.drag(tour.waitFor("RedHead")->localToContent({}), head);
    tour.picture("equipped");
}

void cards(Tour& tour) {
    tour.start({}, "gallery");
    look(tour);
    tour.start({}, "gallery");
    drag(tour);
}

const TourChapter CHAPTER{"cards", cards};

}  // namespace
}  // namespace ravel::chapters
