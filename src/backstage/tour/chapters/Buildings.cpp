// The buildings of the map, used as a player would.
#include "backstage/tour/Tour.h"
#include "model/map/LevelsManager.h"
#include "model/map/NodeData.h"
#include "screens/map/MapMenu.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"

namespace ravel::chapters {
namespace {

void lookAt(Tour& tour, const std::string& place) {
    auto& map = dynamic_cast<MapMenu&>(*tour.app().menus.screen());
    map.ground.lookAt(tour.game().levels.getLevelDataFile(place).position);
    tour.wait(ms(2500));
}

void useMine(Tour& tour) {
    lookAt(tour, "mine1");
    tour.picture("mine-full");
    const int gems = tour.game().data.gems();
    tour.tap("mine1");
    tour.expect(tour.game().data.gems() > gems, "a full mine pays at a tap");
    tour.game().calendar.advance(2 * 3600);
    tour.tap("mine1");
    tour.picture("mine");
    tour.tap("getIt");
    tour.picture("mine-taken");
    tour.pressBack();
    tour.wait(ms(1000));
}

void openChest(Tour& tour) {
    lookAt(tour, "adsChest1");
    tour.picture("chest-closed");
    tour.tap("adsChest1");
    tour.wait(ms(7000));
    tour.picture("chest-prize", ms(4000));
    tour.pressBack();
    tour.wait(ms(1500));
    tour.picture("chest-open");
}

void buildings(Tour& tour) {
    tour.startAtMap();
    for (const char* place : {"mine1", "adsChest1"}) tour.game().levels.addLevel(place);
    tour.game().saves.save();
    tour.startAtMap();
    useMine(tour);
    openChest(tour);
}

const TourChapter CHAPTER{"buildings", buildings};

}  // namespace
}  // namespace ravel::chapters
