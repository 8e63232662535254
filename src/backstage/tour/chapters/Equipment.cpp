// A player equips his heroes and trains his towers.
#include "backstage/tour/Tour.h"
#include "model/cards/CardManager.h"
#include "model/heroes/HeroDataManager.h"
#include "model/map/LevelsManager.h"
#include "services/saves/LoadSave.h"

namespace ravel::chapters {
namespace {

// Prepares a player with cards, heroes and opened places, saves him, and starts at the map a
// second time so that the menus show this state. The tour then drags cards between the lists and
// the places by finger, and checks the result in the card manager rather than on the screen. The
// hero's part comes first and ends on the map, where the part about towers begins.
void giveCards(Game& game) {
    const auto give = [&](CardKind kind, std::initializer_list<const char*> names) {
        for (const char* name : names) game.cards.addNewCard({name, kind});
    };
    give(CardKind::Item, {"KnightHead", "KnightHead", "KnightSword", "KnightArmor", "KnightShield",
                          "SwordAxe1", "StuffHorn", "PetDog", "StaffAngel", "BookEye"});
    game.levels.addLevel("level3")->progress = 1;
    for (const char* place : {"level5", "heroItemsShop1", "unitItemsShop1"})
        game.levels.addLevel(place);
    game.heroes.addHeroByName("Hero2");
    game.saves.save();
}

// Waits until the node exists, then converts its own origin to content coordinates, the ones in
// which the drags are given.
Vec2 middleOf(Tour& tour, const std::string& name) {
    return tour.waitFor(name)->localToContent({});
}

void buySet(Tour& tour) {
    tour.tap("Hero1");
    tour.tap("buttons/right");
    tour.tap("try");
    tour.picture("tried-on", ms(2000));
    tour.buyForMoney("buy DarkKnight");
    // Filming starts right after the purchase to catch the cards on their way. Twelve shots, nine
    // frames apart, span 99 frames from first to last.
    tour.film("set-comes", {.centre = [] { return SCREEN_CENTRE; },
                            .size = {1200, 740},
                            .shots = 12,
                            .framesApart = 9});
    tour.wait(ms(2000));
    tour.picture("set-worn");
    const Slots& worn = tour.game().cards.getHeroCardsByName("Hero1");
    // equipHero has emptied this slot before, so a sword found here came with the set.
    tour.expect(worn.at("sword").name == "RedSword",
                "the hero wears the set that was bought for him");
}

void equipHero(Tour& tour) {
    const CardManager& cards = tour.game().cards;
    tour.tap("HERO_ITEMS_MENU");
    tour.tap("Hero1");
    tour.picture("wardrobe", ms(2000));
    // Only the first pair spells out its type, and the braced ones after it take the same type.
    for (const auto& [card, place] : {std::pair{"KnightHead", "head"},
                                      {"KnightSword", "sword"},
                                      {"KnightArmor", "armor"},
                                      {"KnightShield", "shield"},
                                      {"PetDog", "pet"}}) {
        // The node of a place has a prefix that the slot's key lacks: KnightHead goes to "place
        // head", and the check below asks for "head".
        tour.drag(middleOf(tour, card), middleOf(tour, std::string("place ") + place));
        tour.wait(ms(700));
        tour.expect(cards.getHeroCardsByName("Hero1").contains(place),
                    "the hero wears the card that was dragged to him");
    }
    tour.picture("dressed", ms(1500));
    // Drops the sword at a bare point instead of on a place, which takes it off.
    tour.drag(middleOf(tour, "place sword"), {512, 650});
    tour.wait(ms(700));
    tour.expect(!cards.getHeroCardsByName("Hero1").contains("sword"),
                "a card can be taken off again");
    tour.picture("unarmed");
    tour.tap("Hero2");
    tour.picture("other-hero", ms(1500));
    buySet(tour);
    tour.pressBack();
    tour.picture("map-reminds", ms(2500));
}

void trainTowers(Tour& tour) {
    tour.tap("UNIT_ITEMS_MENU");
    tour.picture("training", ms(2000));
    // The menu is left and opened again further down, so that it is pictured once before the new
    // cards are given and once with them in use.
    tour.pressBack();
    tour.wait(ms(1000));
    CardManager& cards = tour.game().cards;
    for (const char* card : {"WarriorArmor", "ArcherRange", "ArcherCrit", "MageDamage"})
        cards.addNewCard({card, CardKind::Grade});
    cards.addNewCard({"RabitFall", CardKind::Magic});
    tour.tap("UNIT_ITEMS_MENU");
    tour.wait(ms(2000));
    for (const auto& [card, place] : {std::pair{"WarriorArmor", "WARRIOR slot1"},
                                      {"ArcherRange", "ARCHER slot2"},
                                      {"RabitFall", "magic slot1"}}) {
        tour.drag(middleOf(tour, card), middleOf(tour, place));
        tour.wait(ms(700));
    }
    tour.picture("trained", ms(1500));
    // Four cards of this kind were added and two of them dragged to towers. RabitFall is of the
    // magic kind and doesn't count here.
    tour.expect(cards.getCardsByType(CardKind::Grade).size() == 2, "two cards train towers");
}

void equipment(Tour& tour) {
    tour.startAtMap();
    giveCards(tour.game());
    // giveCards must have saved before this second start.
    tour.startAtMap();
    equipHero(tour);
    trainTowers(tour);
}

const TourChapter CHAPTER{"equipment", equipment};

}  // namespace
}  // namespace ravel::chapters
