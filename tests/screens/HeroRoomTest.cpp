#include "model/heroes/HeroDataManager.h"
#include "screens/heroes/HeroRoom.h"
#include "services/state/GameData.h"
#include "support/CopyHand.h"

namespace ravel {
namespace {

/// The player looks at the last heroes, which a tablet shows only at the end of the row. Later he
/// scrolls there again with the wheel.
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
    EXPECT_TRUE(game.data.hasSeen("HELP_HERO_ROOM_FIRST"));
}

TEST(HeroRoom, ItsHeroesFollowAFingerThatDragsThemAwayFromTheLessonsHand) {
    TestGame game;
    game.heroes.resetHeroCasts("Hero1");
    HeroRoom::open(game, "Hero1");
    game.run(60);
    game.tap(SCREEN_CENTRE);
    game.tapOn("Hero2");
    game.run(60);
    const Ref<Node> hero = game.stage.find("Hero4"), hand = game.stage.find("hand");
    ASSERT_TRUE(hand &&
                game.stage.find("Hero1")->contentBounds().contains(hand->localToContent({})));
    Vec2 finger = hero->localToContent({});
    game.stage.touch(Touch::Phase::Began, 0, finger);
    for (int pull = 0; pull < 12; ++pull) {
        finger.x -= 10;
        game.stage.touch(Touch::Phase::Moved, 0, finger);
        game.run(3);
        EXPECT_NEAR(hero->localToContent({}).x, finger.x, TAP_DISTANCE) << pull;
    }
}

/// On a tablet the player has scrolled the first hero half out of the row. When he selects another
/// one, the lesson's hand begins to point at the first.
TEST(HeroRoom, ItsRowRestsUnderAFingerThatSelectsAHero) {
    TestGame game;
    game.heroes.resetHeroCasts("Hero1");
    HeroRoom::open(game, "Hero1");
    game.run(60);
    game.tap(SCREEN_CENTRE);
    const Ref<Node> hero = game.stage.find("Hero4");
    const Vec2 row = hero->localToContent({});
    game.stage.wheel({row, -0.5F});
    game.run(60);
    const Vec2 finger = hero->localToContent({});
    ASSERT_LT(finger.x, row.x);
    game.stage.touch(Touch::Phase::Began, 0, finger);
    game.run(20);
    EXPECT_EQ(hero->localToContent({}).x, finger.x);
}

}  // namespace
}  // namespace ravel
