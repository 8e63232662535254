// The rooms where the player looks after his heroes.
#include "backstage/tour/WordedWindows.h"
#include "model/heroes/HeroDataManager.h"
#include "screens/heroes/HeroRoom.h"

namespace ravel {
namespace {

/// As his own hero, with all that one can do for him.
Ref<Node> heroRoom(Showing& s) {
    s.game.heroes.addHeroByName(s.which);
    return s.add<HeroRoom>(s.game, s.which);
}

WordedWindow::Cases heroNames(Game& game) { return game.heroDefinitions.HERO_NAMES; }

const WordedWindows HEROES{WordedWindows::Over::Map, {{"hero-room", heroRoom, heroNames}}};

}  // namespace
}  // namespace ravel
