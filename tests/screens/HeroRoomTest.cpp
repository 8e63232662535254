#include "model/heroes/HeroDataManager.h"
#include "screens/heroes/HeroRoom.h"
#include "services/state/GameData.h"
#include "support/CopyHand.h"

namespace ravel {
namespace {

/// He looks at the last heroes, whom a tablet shows only at the end of the row, and goes there
/// again with the wheel.
TEST(HeroRoom, ItsLessonLeadsBackToTheHeroWhoCanLearn) {
    TestGame game;
    game.heroes.resetHeroCasts("Hero1");
    ASSERT_TRUE(game.heroes.isCanGrade("Hero1"));
    HeroRoom::open(game, "Hero1");
    Copier copier(game);
    copier.watch(50);
    const Vec2 row = game.stage.find("Hero3")->localToContent({});
    game.drag(row, row - Vec2{300, 0});
    game.run(60);
    game.tapOn("Hero6");
    game.run(60);
    game.stage.wheel({row, -20});
    game.run(60);
    copier.watch(300);
    EXPECT_TRUE(game.data.isHelpShown("HELP_HERO_ROOM_FIRST"));
}

}  // namespace
}  // namespace ravel
