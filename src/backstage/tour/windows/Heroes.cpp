// The hero room, and the window that sells heroes.
#include "backstage/tour/WordedWindows.h"
#include "model/heroes/HeroDataManager.h"
#include "screens/heroes/BuyHeroMenu.h"
#include "screens/heroes/HeroRoom.h"

namespace ravel {
namespace {

/// The player owns the hero, so the room shows all buttons.
Ref<Node> heroRoom(Showing& s) {
    s.game.heroes.addHeroByName(s.caseName);
    return s.add<HeroRoom>(s.game, s.caseName);
}

WordedWindow::Cases heroNames(Game& game) { return game.heroDefinitions.HERO_NAMES; }

WordedWindow::Cases heroesForSale(Game& game) {
    WordedWindow::Cases names = heroNames(game);
    std::erase_if(names, [&game](const std::string& name) {
        return game.heroSets.getHeroOffers(name).empty();
    });
    return names;
}

/// All offers that contain the hero, side by side.
Ref<Node> heroOffers(Showing& s) {
    return s.add<BuyHeroMenu>(s.game, s.caseName, s.game.heroSets.getHeroOffers(s.caseName));
}

const WordedWindows HEROES{
    WordedWindows::Over::Map,
    {{"hero-room", heroRoom, heroNames}, {"hero-offers", heroOffers, heroesForSale}}};

}  // namespace
}  // namespace ravel
