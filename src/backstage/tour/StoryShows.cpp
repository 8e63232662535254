/*
 * Keeps a list of shows, plays them in two chapters, and offers steps from which shows can be
 * built. A show enters itself in the list when it is constructed, and each chapter later plays the
 * shows of its kind in the order of their names. The steps start a level, wait for it, and take
 * pictures or films.
 */
#include "backstage/tour/StoryShows.h"

#include <cstdlib>

#include "battle/GameEngine.h"
#include "model/levels/BattleSetup.h"
#include "services/events/BattleEvents.h"

namespace ravel {
namespace {

constexpr int SHOTS = 24;

// The map is created at the first call, so static shows in other files can register in whatever
// order they are constructed.
std::map<std::string, const StoryShow*>& shows() {
    static std::map<std::string, const StoryShow*> all;
    return all;
}

void playShows(Tour& tour, bool isBoss) {
    const char* onlyName = std::getenv("STORY");
    for (const auto& [name, show] : shows()) {
        const bool isWanted = !onlyName || name == onlyName;
        if (isWanted && show->isBoss == isBoss) show->play(tour);
    }
}

const TourChapter STORIES{"stories", [](Tour& tour) { playShows(tour, false); },
                          TourChapter::Shapes::One};
const TourChapter BOSSES{"bosses", [](Tour& tour) { playShows(tour, true); },
                         TourChapter::Shapes::One};

}  // namespace

StoryShow::StoryShow(std::string name, std::function<void(Tour&)> play, bool isBoss)
    : name(std::move(name)), play(std::move(play)), isBoss(isBoss) {
    // The map keeps this address, so a show must still exist when its chapter is played. The
    // parameter `name` has been moved from, hence `this->name`. If two shows share a name, only
    // the first is kept.
    shows().emplace(this->name, this);
}

void openBattle(Tour& tour, const std::string& level) {
    openScene(tour, level);
    tour.waitFor("wave 1");
}

void openScene(Tour& tour, const std::string& level) {
    tour.start(level);
    tour.waitFor("a battle", [&tour] { return tour.app().battle() != nullptr; });
}

void announceWave(GameEngine& battle, int wave) {
    const int count = static_cast<int>(battle.setup.balance.enemys.size());
    battle.game.observer.dispatchEvent(START_WAVE, {wave, count, battle.setup.level});
}

void readStory(Tour& tour, const std::string& picture) {
    tour.waitFor("tap to go on", ms(30'000));
    do {
        tour.picture(picture, ms(1200));
        tour.tap(SCREEN_CENTRE);
        tour.wait(ms(600));
    } while (tour.game().stage.find("tap to go on"));
}

void filmField(Tour& tour, const std::string& name, Duration length) {
    tour.film(name, {.centre = [] { return SCREEN_CENTRE; },
                     .size = tour.game().screen.visible().size(),
                     .shots = SHOTS,
                     .framesApart = length.steps() / SHOTS});
}

void filmPlace(Tour& tour, const std::string& name, Vec2 place, Duration length) {
    // The point is converted once, before filming, so the film doesn't follow later movements of
    // the field.
    const Vec2 onScreen = tour.battle().subBackModel->localToContent(place);
    tour.film(name, {.centre = [onScreen] { return onScreen; },
                     .size = {400, 280},
                     .shots = SHOTS,
                     .framesApart = length.steps() / SHOTS});
}

}  // namespace ravel
