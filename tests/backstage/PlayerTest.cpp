/*
 * Gives an automatic player a large gift of gems on top of a prepared save and checks that he ends
 * with as many heroes as can be selected, each at the highest level.
 */
#include "backstage/SaveFolder.h"
#include "backstage/journey/Player.h"
#include "model/heroes/HeroDataManager.h"
#include "services/events/CardEvents.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

TEST(Player, SpendsAFortuneOnThreeHeroesWithoutGivingUp) {
    const SaveFolder folder;
    folder.copySave("level6");
    Session session(folder.platform(1));
    session.restart();
    Player player(session, Character::find("fair"));
    player.goToMap();
    // He is already on the map, so the whole fortune is there when his stay begins.
    session.game().observer.dispatchEvent(ADD_GEM, 100'000);
    player.stay(10);
    const Game& game = session.game();  // the player may have restarted the game
    const std::vector<std::string> heroes = game.heroes.getHeroNames();
    EXPECT_EQ(heroes.size(), HeroDataManager::MOST_SELECTED);
    for (const std::string& hero : heroes)
        EXPECT_EQ(game.heroes.getHeroLevel(hero), game.heroDefinitions.MAX_HERO_LEVEL) << hero;
}

}  // namespace
}  // namespace ravel
