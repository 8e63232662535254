/*
 * Runs the animation commands of a battle and checks their course tick by tick: arcs, lobs, homing
 * flights, shakes, flashes, beams and rings. The fixture puts a small object at {100, 400}, and
 * recordCourse steps the game until a flight's handle is no longer active. Since y grows
 * downwards, higher means a smaller y throughout.
 */
#include "battle/commands/Beams.h"
#include "battle/commands/Flights.h"
#include "battle/commands/Impacts.h"
#include "support/TestBattle.h"

namespace ravel {
namespace {

class Flights : public testing::Test, public TestBattle {
protected:
    /// Returns the object's position before the flight and after each of its ticks.
    std::vector<Vec2> recordCourse(const Handle& flight) {
        std::vector<Vec2> course{object->position()};
        // The limit lets a flight that never ends fail the test instead of hanging it. Entry 0 is
        // the start, so a flight of 30 ticks gives 31 entries.
        while (flight.isActive() && course.size() < 1000) {
            game.frame();
            course.push_back(object->position());
        }
        return course;
    }

    Ref<Node> object = battle.mcEffectsContainer->addAt<Group>({100, 400});
};

TEST_F(Flights, AnArcIsHigherForALongerFlightAndLandsOnTime) {
    struct Case {
        float distance, coef, height;
    };
    constexpr int TIME = 30;
    for (const auto& [distance, coef, height] :
         {Case{200, 0.01F, 298}, {0, 0.01F, 73}, {200, 0, 0}}) {
        object->setPosition({100, 400});
        const Vec2 finish{100 + distance, 500};
        const auto course =
            recordCourse(upDownMove(battle.scope, object, finish, TIME, {.coef = coef}));
        ASSERT_EQ(course.size(), TIME + 1U);
        // The straight line passes y 450 halfway, so a height of 298 puts the object at about y
        // 152 on tick 15.
        const float straightY = (400 + 500) / 2, highestY = course[TIME / 2].y;
        EXPECT_NEAR(straightY - highestY, height, 0.2);
        EXPECT_EQ(course.back(), finish);
    }
}

TEST_F(Flights, AnArrowGrowsInFlightPointsForwardAndLandsThoughItWasRemoved) {
    object->xScale = -1;
    bool hasLanded = false;
    upDownMove(battle.scope, object, {300, 400}, 30, {.isRotate = true, .isScale = true}).then([&] {
        hasLanded = true;
    });
    game.run(15);
    EXPECT_FLOAT_EQ(object->xScale, -0.75F);
    EXPECT_NEAR(object->rotation, 90, 12);
    object->removeSelf();
    game.run(15);
    EXPECT_TRUE(hasLanded);
}

TEST_F(Flights, ALobComesDownTwoTicksEarlyAndAVeryShortOneLandsToo) {
    const auto course = recordCourse(upDownMoveNew(battle.scope, object, {200, 400}, 30));
    ASSERT_EQ(course.size(), 31U);
    EXPECT_NEAR(course[14].y, 300, 0.01);
    EXPECT_LT(course[27].y, 399);
    EXPECT_NEAR(course[28].y, 400, 0.01);
    for (const int time : {0, 1, 2, 3}) {
        // The finish differs from the last one each time, so a flight too short to move anything
        // would be noticed.
        const Vec2 finish{static_cast<float>(time), 50};
        EXPECT_EQ(recordCourse(upDownMoveNew(battle.scope, object, finish, time)).back(), finish);
    }
}

TEST_F(Flights, AHomingFlightRisesFirstAndEndsEvenIfItOnlyCirclesItsTarget) {
    const auto course = recordCourse(
        rocketMover(battle.scope, object, {0, 400}, {.speed = 7, .rot = 14, .time = 120}));
    EXPECT_LT(course[1].y, 400);
    EXPECT_LT((course.back() - Vec2{0, 400}).length(), 25);
    const Vec2 tooNear = object->position() + Vec2{60, 0};
    const auto circles = recordCourse(
        rocketMover(battle.scope, object, tooNear, {.speed = 20, .rot = 2, .time = 50}));
    // One start and 52 ticks: the object turns too slowly to hit a target 60 away, so the time of
    // 50 has to end the flight.
    EXPECT_EQ(circles.size(), 53U);
}

TEST_F(Flights, AShakeAddsToOtherMovesAndLeavesNoOffsetEvenIfCutShort) {
    const auto course = recordCourse(shaker(battle, {.dx = 1, .parent = object}));
    ASSERT_EQ(course.size(), 9U);
    // From {100, 400} the offsets at every second tick are {1, 2}, {-1, -2}, {0.5, 1} and finally
    // none.
    EXPECT_EQ((std::vector{course[2], course[4], course[6], course[8]}),
              (std::vector<Vec2>{{101, 402}, {99, 398}, {100.5F, 401}, {100, 400}}));

    shaker(battle, {.dy = 30, .parent = object});
    game.run(3);
    shaker(battle, {.dy = 8, .parent = object});
    game.run(2);
    object->x += 50;
    // Ending the scope in the middle of a shake must take back its offset but not the 50 that
    // something else has added.
    battle.scope.end();
    EXPECT_EQ(object->position(), (Vec2{150, 400}));
}

TEST_F(Flights, NoShakeOfTheFieldShowsItsEdge) {
    const Rect field = game.screen.visible();
    const auto shakenField = [&] { return battle.mcBackContainer->contentTransform() * field; };
    shaker(battle, {.dy = 30});
    shaker(battle, {.dy = 8, .dx = 12, .time = 3});
    for (int tick = 0; tick < 13; ++tick) {
        game.run(1);
        EXPECT_TRUE(shakenField().grown(0.01F).contains(field)) << tick;
    }
    EXPECT_TRUE(field.grown(0.01F).contains(shakenField()));
}

TEST_F(Flights, OnlyAStrongerFlashReplacesAFlashAndStartsAsBright) {
    const auto shownFlash = [this] { return game.stage.find("flash"); };
    flashScreen(battle, {.alpha = 0.3F, .hold = 1000});
    const Ref<Node> faint = shownFlash();
    flashScreen(battle, {.alpha = 0.3F});
    EXPECT_EQ(shownFlash(), faint);
    game.run(10);
    flashScreen(battle, {.alpha = 0.9F});
    EXPECT_TRUE(faint->isRemoved());
    ASSERT_TRUE(shownFlash());
    // The new flash takes over at 0.3, so the screen does not brighten in between, and it reaches
    // its own 0.9 within 4 ticks.
    EXPECT_FLOAT_EQ(shownFlash()->alpha, 0.3F);
    game.run(4);
    EXPECT_FLOAT_EQ(shownFlash()->alpha, 0.9F);
}

TEST_F(Flights, BeamsReachTheirEndAndRingsPointOutwards) {
    const auto beam = createLineEffect(battle, "light/BlueLight", {10, 20}, {310, 420});
    // The ends are 500 apart, 300 across and 400 down, and the beam's own point 200 above its
    // origin has to fall on the far one.
    EXPECT_LT(dist2(beam->transform() * Vec2{0, -200}, {310, 420}), 0.01);

    const auto ring = createRound({0, 0}, 100, 4);
    // The first place is at the top, 70 instead of 100 away, because the ring is flattened; the
    // next one follows clockwise.
    EXPECT_LT(dist2(ring[0].place, {0, -70}), 0.01);
    EXPECT_LT(dist2(ring[1].place, {100, 0}), 0.01);
    EXPECT_LT(dist2(alongHeading(ring[3].rotation), {-1, 0}), 0.01);
    EXPECT_LT(createRound({0, 0}, 100, 1, 10)[0].place.x, 0);
}

}  // namespace
}  // namespace ravel
