/*
 * Moves a box of 20 by 10 and plays a sprite tick by tick, and compares places, pictures and
 * running timers with values worked out by hand.
 */
#include "engine/Image.h"
#include "engine/Shape.h"
#include "support/TestStage.h"

namespace ravel {
namespace {

struct Moving : TestStage {
    Ref<Shape> box = stage->add<Shape>(Vec2{20, 10}, WHITE);
};

TEST_F(Moving, RelativeTweensAddUpWithEachOtherAndWithOtherMoves) {
    scope.tweenBy(box, ticks(10), {.x = 100}, {.ease = Ease::outBack});
    scope.tweenBy(box, ticks(2), {.x = 5}, {.runs = 3});
    scope.tweenBy(box, ticks(2), {.x = 40}, {.runs = 2, .isPingPong = true});
    run(3);
    box->x += 1000;
    run(7);
    // 100 + 3 * 5 + 1000, and nothing from the tween that goes there and back. The longest of them
    // ends with tick 10.
    EXPECT_NEAR(box->x, 1115, 0.01);
    EXPECT_EQ(tickClock.timerCount(), 0);
}

TEST_F(Moving, AnEndlessTweenEndsWithItsObject) {
    scope.tween(box, ticks(5), {.alpha = 0}, {.runs = Motion::FOR_EVER});
    box->removeSelf();
    run(1);
    EXPECT_EQ(tickClock.timerCount(), 0);
}

TEST_F(Moving, AStoppedObjectStaysWhereItsTweensHaveBroughtIt) {
    scope.tween(box, ticks(4), {.y = 40});
    run(2);
    box->stopTweens();
    run(2);
    EXPECT_EQ(box->y, 20);
}

TEST_F(Moving, AnAnchoredObjectIsScaledFromItsAnchorAndKeepsItsPlaceInAnotherGroup) {
    box->setAnchor({0, 0});
    box->setPosition({100, 100});
    box->setScale(2);
    const auto group = stage->addAt<Group>({30, 50});
    group->setScale(0.5F);
    box->moveTo(*group);
    // From its corner at (100, 100) the doubled box reaches to (140, 120). The place and scale of
    // its new group must not change that.
    EXPECT_EQ(box->contentBounds().centre(), (Vec2{120, 110}));

    const auto other = stage->add<Group>();
    other->putBehind(*box);
    EXPECT_THAT(group->children(), testing::ElementsAre(other, box));
}

TEST_F(Moving, ASpritePlaysNamedSequencesInEitherDirection) {
    const std::vector<Picture> pictures(6);
    const auto sprite = stage->add<Sprite>(pictures);
    sprite->addSequence("open", 2, 4);
    sprite->addSequence("close", 6, 4);
    std::string shown;
    sprite->stepped.connect([&] {
        // The distance in memory gives the index, since the sprite shows the pictures of this very
        // vector. Sequences count from 1, hence the + 1.
        const auto index = &sprite->picture() - pictures.data();
        shown += std::to_string(index + 1);
    });
    sprite->finishedRun.connect([&] { shown += '!'; });

    sprite->setSequence("open");
    sprite->play();
    run(4);
    // The step from 4 back to 2 ends a run, so the '!' follows the 2.
    EXPECT_EQ(shown, "342!3");

    shown.clear();
    sprite->setSequence("close");
    sprite->isLooping = false;
    run(4);
    EXPECT_EQ(shown, "54!");
    EXPECT_THROW(sprite->setSequence("fly"), std::logic_error);
}

}  // namespace
}  // namespace ravel
