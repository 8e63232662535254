// The rooms where the player equips heroes and units.
#include "backstage/tour/WordedWindows.h"
#include "screens/equipment/HeroItemsMenu.h"
#include "screens/equipment/SetsMenu.h"
#include "screens/equipment/UnitItemsMenu.h"

namespace ravel {
namespace {

// Opens the equipment rooms over the map so that their texts can be checked. The sets of one hero
// need a position of their own after they are added, while the other rooms are used as they open.
Ref<Node> setsOfHero(Showing& s) {
    const auto sets = s.add<SetsMenu>(s.game, "Hero2", s.game.heroSets.getSetOffers("Hero2"));
    sets->setPosition(SCREEN_CENTRE);
    return sets;
}

const WordedWindows EQUIPMENT{
    WordedWindows::Over::Map,
    {
        {"hero-items", [](Showing& s) { return s.add<HeroItemsMenu>(s.game, s.caseName); },
         eachOf({"Hero1", "Hero4"})},
        {"hero-sets", setsOfHero},
        {"unit-items", openWindow<UnitItemsMenu>},
    }};

}  // namespace
}  // namespace ravel
