// A player trains heroes, buys levels and hires new heroes.
#include "backstage/tour/Tour.h"
#include "model/cards/CardManager.h"
#include "model/heroes/HeroDataManager.h"
#include "model/map/LevelsManager.h"
#include "services/events/CardEvents.h"
#include "services/saves/LoadSave.h"

namespace ravel::chapters {
namespace {

// Starts twice at the map, first to open levels and save them, then with help switched on for the
// lesson. The steps build on each other: the lesson trains a skill, the reset gives its point
// back, and the hiring uses newly added gems. The hero's data is checked after each purchase, so a
// picture alone never decides whether it worked.
void followLesson(Tour& tour) {
    HeroDataManager& heroes = tour.game().heroes;
    heroes.addHeroByName("Hero2");
    heroes.giveHeroStars("Hero1", 3);
    tour.tap("HERO_ROOM");
    tour.picture("lesson", ms(1500));
    tour.tap(SCREEN_CENTRE);
    tour.picture("lesson-skills");
    tour.tap("Hero1LegHitSpell");
    tour.picture("lesson-train");
    tour.tap("train");
    tour.picture("lesson-done");
    tour.expect(heroes.getHeroCastLevel("Hero1", "Hero1LegHitSpell") == 1, "a skill is trained");
    tour.wait(ms(3500));
}

void spendGems(Tour& tour) {
    Game& game = tour.game();
    game.observer.dispatchEvent(ADD_GEM, 500);
    // Kept from before the purchase, so both checks below add one to it.
    const int level = game.heroes.getHeroLevel("Hero1");
    tour.tap("for gems");
    tour.picture("level-up");
    tour.expect(game.heroes.getHeroLevel("Hero1") == level + 1, "gems buy a level");
    tour.tap("reset skills");
    tour.tap("pay");
    tour.wait(ms(1000));
    tour.picture("reset");
    // The hero has one point for each level, and the reset must return the one spent in the lesson
    // too: after rising from level 3 to 4, four are free.
    tour.expect(game.heroes.getHeroFreeSkills("Hero1") == level + 1, "all points are free again");
}

/// Hires one hero for gems. Then hires another for money, who brings his equipment with him.
void hireHeroes(Tour& tour) {
    Game& game = tour.game();
    game.observer.dispatchEvent(ADD_GEM, 1000);
    tour.tap("hire");
    tour.picture("offers", ms(2000));
    tour.tap("buy Hero4");
    tour.picture("hired");
    tour.expect(game.heroes.isMyHero("Hero4"), "gems hire a hero");
    tour.tap("Hero5");
    tour.tap("hire");
    tour.wait(ms(2000));
    // Swipes 260 points to the left, to the offer with a set that is bought next.
    tour.drag({640, 400}, {380, 400});
    tour.picture("offer-with-a-set", ms(1500));
    tour.buyForMoney("buy Holy");
    // Nine shots, nine frames apart, follow the cards for 72 frames right after the purchase.
    tour.film("his-cards-come", {.centre = [] { return SCREEN_CENTRE; },
                                 .size = {1200, 740},
                                 .shots = 9,
                                 .framesApart = 9});
    tour.expect(game.cards.getHeroCardsByName("Hero5").size() == 4, "the hero wears his set");
    tour.wait(ms(3000));
}

void heroRoom(Tour& tour) {
    tour.startAtMap();
    for (const char* level : {"level2", "level3"}) tour.game().levels.addLevel(level);
    tour.game().saves.save();
    // Must be set before the second start, so that the lesson is there for followLesson.
    tour.isShowHelp = true;
    tour.startAtMap();
    followLesson(tour);
    spendGems(tour);
    // Hero2 was added in followLesson, while Hero4 is hired only afterwards, so the pictures show
    // a hero of his own and one still on offer.
    for (const char* hero : {"Hero2", "Hero4"}) {
        tour.tap(hero);
        tour.picture(hero);
    }
    hireHeroes(tour);
    tour.tap("items");
    tour.picture("his-equipment", ms(2000));
    // Two steps back are needed, first from the equipment to the hero room and then to the map.
    tour.pressBack();
    tour.wait(ms(700));
    tour.pressBack();
    tour.picture("map-reminds", ms(1500));
}

const TourChapter CHAPTER{"hero-room", heroRoom};

}  // namespace
}  // namespace ravel::chapters
