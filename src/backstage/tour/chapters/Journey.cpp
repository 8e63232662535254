// A player wins his first battles and travels over the map. The road grows, and a portal and a ship
// lead to new lands. At the end he quits the game from the map.
#include <iostream>

#include "backstage/journey/Player.h"
#include "backstage/tour/Tour.h"
#include "engine/Device.h"
#include "model/map/LevelBattle.h"
#include "model/map/LevelsManager.h"
#include "model/map/MapDefinitions.h"
#include "model/map/NodeData.h"
#include "screens/map/MapMenu.h"
#include "screens/settings/RateMenu.h"
#include "services/Localization.h"
#include "services/events/MapEvents.h"
#include "services/events/ScreenEvents.h"
#include "services/state/GameData.h"

namespace ravel::chapters {
namespace {

MapMenu& map(Tour& tour) { return dynamic_cast<MapMenu&>(*tour.app().menus.screen()); }

void win(Game& game, const std::string& level, int stars) {
    winLevel(game, planLevel(game, level), stars);
}

/// Waits until no alert shows its text, then takes the picture. These texts slide in and out, so
/// the pictures would differ each time.
void pictureWithoutAlerts(Tour& tour, const std::string& picture, Duration settling = ms(700)) {
    tour.wait(settling);
    tour.waitFor(
        "the alerts are silent", [&] { return !tour.game().stage.find("alert's words"); },
        ms(30'000));
    tour.picture(picture, frames(1));
}

/// Takes a picture of a place on the map. Closes all windows first, because offers open by
/// themselves and would hide the place.
void pictureOfPlace(Tour& tour, const std::string& place, const std::string& picture) {
    tour.closeWindows();
    map(tour).ground.lookAt(tour.game().levels.getLevelDataFile(place).position);
    pictureWithoutAlerts(tour, picture);
}

void beginJourney(Tour& tour) {
    Player player(tour, Character::find("fair"), 1, Diary(std::cout));
    player.win("level1");
    tour.waitFor("level2");
    pictureWithoutAlerts(tour, "road-to-the-second-battle", ms(3000));
    player.win("level2");
    player.win("level3");
    player.win("level1", 1);
    pictureWithoutAlerts(tour, "three-won-and-a-harder-mode", ms(3000));
    for (int number = 4; number <= 6; ++number) {
        const int stars = 1 + number % 3;
        win(tour.game(), "level" + std::to_string(number), stars);
    }
    tour.show(MENU_COMIX_MAP);
    tour.waitFor("level7", ms(30'000));  // three wins are shown one after the other
    tour.wait(ms(4000));
    tour.closeWindows();
    pictureWithoutAlerts(tour, "six-won");
    tour.game().stage.wheel({SCREEN_CENTRE, -30});
    pictureWithoutAlerts(tour, "whole-map", ms(1000));
}

void openPortal(Tour& tour) {
    Game& game = tour.game();
    // The ship needs a certain number of stars. Wins enough battles for this, with three stars
    // each.
    const int stars = game.levels.getLevelDataFile("starBridge1").as<node::Lock>().count;
    tour.winRoad((stars + 2) / 3);
    game.levels.addLevel("bridge1_2");
    game.levels.addLevel("starBridge1");
    tour.show(MENU_COMIX_MAP);
    pictureOfPlace(tour, "bridge1_2", "portal-waits");
    game.calendar.advance(DAY);
    tour.wait(ms(2500));
    pictureOfPlace(tour, "bridge1_2", "portal-ready");
    tour.tap("bridge1_2");
    tour.waitFor("the way is open",
                 [&] { return map(tour).getLevelByName("pudgeIslend1") != nullptr; });
    pictureWithoutAlerts(tour, "behind-the-portal", ms(1500));
    pictureOfPlace(tour, "starBridge1", "wreck");
}

void setSail(Tour& tour) {
    tour.tap("starBridge1");
    tour.film("ship-sails", {.centre = [] { return SCREEN_CENTRE; },
                             .size = {1366, 768},
                             .shots = 20,
                             .framesApart = 14});
    tour.tap(SCREEN_CENTRE);
    tour.waitFor("the way is open", [&] { return map(tour).getLevelByName("island1") != nullptr; });
    pictureWithoutAlerts(tour, "ship-at-the-islands", ms(3000));
}

/// Shows the signs with which buildings and offers call the player to them.
void showSigns(Tour& tour) {
    Game& game = tour.game();
    int taps = 0;
    const Callback open = [&taps] { ++taps; };
    for (const char* name : {"HERO_ROOM", "MINE_MENU", "CHEST_MENU"}) {
        game.observer.dispatchEvent(ADD_MAP_ALLERT, {.name = name,
                                                     .back = open,
                                                     .image = name,
                                                     .text = game.texts.getText("alertHeroRoom"),
                                                     .time = game.data.getTime() + HOUR});
    }
    game.observer.dispatchEvent(ADD_MAP_OFFER,
                                {.name = "gift", .back = open, .time = game.data.getTime() + HOUR});
    pictureWithoutAlerts(tour, "signs", ms(2000));
    tour.tap("offer gift");
    tour.expect(taps == 1, "a tap on a sign calls its callback");
    pictureWithoutAlerts(tour, "signs-at-rest", ms(5000));
}

void travelFar(Tour& tour) {
    Game& game = tour.game();
    for (const NodeData& place : game.levels.definitions.all()) {
        NodeRecord* record = game.levels.addLevel(place.name);
        if (record->type == NodeKind::level && place.name != "darkIsland6") record->progress = 3;
    }
    tour.show(MENU_COMIX_MAP);
    tour.wait(ms(6000));  // until the alerts have shown their texts
    for (const char* place : {"levelO2", "island3", "magicForest4", "spider4", "darkIsland6"})
        pictureOfPlace(tour, place, "rain-" + std::string(place));
}

void quitGame(Tour& tour) {
    Game& game = tour.game();
    RateMenu::showRateOnClose(game) = true;
    // Closes offers that have opened by themselves.
    for (int window = 0; window < 3 && !game.stage.find("b_later"); ++window) {
        tour.pressBack();
        tour.wait(ms(900));
    }
    tour.expect(!game.stage.find("no"),
                "the game asks for a rating before it asks whether to quit");
    tour.pressBack();
    tour.tap("no");
    tour.wait(ms(900));
    tour.expect(!game.device.isQuitting(), "the answer no keeps the game running");
    tour.pressBack();
    pictureWithoutAlerts(tour, "quit");
    tour.tap("yes");
    tour.waitFor("the game ends", [&] { return game.device.isQuitting(); });
}

void journey(Tour& tour) {
    tour.isShowHelp = true;
    tour.start();
    beginJourney(tour);
    openPortal(tour);
    setSail(tour);
    showSigns(tour);
    travelFar(tour);
    quitGame(tour);
}

const TourChapter CHAPTER{"journey", journey, TourChapter::Shapes::One};

}  // namespace
}  // namespace ravel::chapters
