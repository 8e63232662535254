// A player moves one hero with a tap and another with a drag. One of them fights, dies, and is
// revived for gems.
#include "backstage/tour/Tour.h"
#include "battle/heroes/HeroManager.h"
#include "battle/units/GameUnit.h"
#include "model/heroes/HeroDataManager.h"
#include "services/events/CardEvents.h"

namespace ravel::chapters {
namespace {

// Starts a battle with two chosen heroes, sends both to the middle of the first road, and then
// starts the waves so that they meet enemies there. The second hero is the one who must be hurt,
// then dies and comes back. His icon serves both for moving him and for reviving him.
void startWithTwoHeroes(Tour& tour) {
    tour.startAtMap();
    Game& game = tour.game();
    game.heroes.addHeroByName("Hero2");
    game.heroes.selectedHeros = {"Hero1", "Hero2"};
    // Adds the price of a single revival, the one at the end of the chapter.
    constexpr int PRICE_OF_REVIVAL = 2;
    game.observer.dispatchEvent(ADD_GEM, PRICE_OF_REVIVAL);
    tour.enterBattle(tour.planWithoutScript("level2"));
    tour.waitFor("icon Hero2");
}

void sendHeroes(Tour& tour, const GameUnit& first, const GameUnit& second) {
    const Path road = tour.battle().way.getWay(1);
    const Vec2 goal = road.point(road.size() / 2);
    const Group& field = *tour.battle().subBackModel;
    tour.tap("icon Hero1");
    tour.picture("selected");
    tour.tap(field.localToContent(goal));
    tour.picture("sent", ms(250));

    // Lies at 45% of the road, just before the goal at 50%. On a road of 1000 points that is 50
    // points away, well inside the 150 that isThere allows around the goal.
    const Vec2 beside = field.localToContent(road.point(road.size() * 9 / 20));
    Stage& stage = tour.game().stage;
    // Sends the touches one by one, so that a picture can be taken while the finger is still down.
    stage.touch(Touch::Phase::Began, 0, stage.find("icon Hero2")->localToContent({}));
    stage.touch(Touch::Phase::Moved, 0, (beside + SCREEN_CENTRE) * 0.5F);
    stage.touch(Touch::Phase::Moved, 0, beside);
    tour.picture("dragged");
    stage.touch(Touch::Phase::Ended, 0, beside);
    const auto isThere = [&](const GameUnit& man) {
        return (man.position() - goal).length() < 150;
    };
    tour.waitFor("both arrive", [&] { return isThere(first) && isThere(second); }, ms(30'000));
}

void heroes(Tour& tour) {
    startWithTwoHeroes(tour);
    const Hero& first = *tour.battle().heroes().getHeroByName("Hero1");
    const Hero& second = *tour.battle().heroes().getHeroByName("Hero2");
    tour.picture("start");
    sendHeroes(tour, first.man(), second.man());

    tour.tap("timeContriller/Play");
    tour.waitFor(
        "a hero is hurt", [&] { return second.man().hp < second.man().maxHp; }, ms(60'000));
    tour.picture("fight", ms(1500));
    // Kills him directly, so the chapter doesn't depend on how the fight goes.
    second.man().death();
    tour.picture("grave", ms(5000));
    tour.tap("icon Hero2");
    tour.expect(!second.isDead(), "gems bring the hero back");
    tour.picture("return", ms(400));
}

const TourChapter CHAPTER{"heroes", heroes};

}  // namespace
}  // namespace ravel::chapters
