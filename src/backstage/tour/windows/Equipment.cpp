// The rooms in which cards are put on.
#include "backstage/tour/WordedWindows.h"
#include "screens/equipment/HeroItemsMenu.h"
#include "screens/equipment/UnitItemsMenu.h"

namespace ravel {
namespace {

const WordedWindows EQUIPMENT{
    WordedWindows::Over::Map,
    {
        {"hero-items", [](Showing& s) { return s.add<HeroItemsMenu>(s.game, s.which); },
         oneOf({"Hero1", "Hero4"})},
        {"unit-items", plain<UnitItemsMenu>},
    }};

}  // namespace
}  // namespace ravel
