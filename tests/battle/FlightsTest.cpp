#include "battle/commands/Beams.h"
#include "battle/commands/Flights.h"
#include "battle/commands/Impacts.h"
#include "support/TestBattle.h"

namespace ravel {
namespace {

class Flights : public testing::Test, public TestBattle {
protected:
    /// Where the thing is after each tick of the flight, from tick 0.
    std::vector<Vec2> follow(const Handle& flight) {
        std::vector<Vec2> course{thing->position()};
        while (flight.isActive() && course.size() < 1000) {
            game.frame();
            course.push_back(thing->position());
        }
        return course;
    }

    Ref<Node> thing = battle.mcEffectsContainer->addAt<Group>({100, 400});
};

TEST_F(Flights, AnArcIsAsHighAsItsSpanMakesItAndLandsOnItsTick) {
    struct Case {
        float dx, coef, height;
    };
    for (const auto& [dx, coef, height] : {Case{200, 0.01F, 298}, {0, 0.01F, 73}, {200, 0, 0}}) {
        thing->setPosition({100, 400});
        const Vec2 finish{100 + dx, 500};
        const auto course = follow(upDownMove(battle.scope, thing, finish, 30, {.coef = coef}));
        ASSERT_EQ(course.size(), 31U);
        EXPECT_NEAR(450 - course[15].y, height, 0.2);
        EXPECT_EQ(course.back(), finish);
    }
}

TEST_F(Flights, AnArrowSwellsPointsAlongItsWayAndArrivesThoughItWasRemoved) {
    thing->xScale = -1;
    bool hasLanded = false;
    upDownMove(battle.scope, thing, {300, 400}, 30, {.isRotate = true, .isScale = true}).then([&] {
        hasLanded = true;
    });
    game.run(15);
    EXPECT_FLOAT_EQ(thing->xScale, -0.75F);
    EXPECT_NEAR(thing->rotation, 90, 12);
    thing->removeSelf();
    game.run(15);
    EXPECT_TRUE(hasLanded);
}

TEST_F(Flights, ALobComesDownTwoTicksEarlyAndAShortOneStillEnds) {
    const auto course = follow(upDownMoveNew(battle.scope, thing, {200, 400}, 30));
    ASSERT_EQ(course.size(), 31U);
    EXPECT_NEAR(course[14].y, 300, 0.01);
    EXPECT_LT(course[27].y, 399);
    EXPECT_NEAR(course[28].y, 400, 0.01);
    for (const int time : {0, 1, 2, 3}) {
        const Vec2 finish{static_cast<float>(time), 50};
        EXPECT_EQ(follow(upDownMoveNew(battle.scope, thing, finish, time)).back(), finish);
    }
}

TEST_F(Flights, AHomingFlightRisesFirstAndGivesUpIfItOnlyCircles) {
    const auto course = follow(rocketMover(battle.scope, thing, {0, 400}, {7, 14, 120}));
    EXPECT_LT(course[1].y, 400);
    EXPECT_LT((course.back() - Vec2{0, 400}).length(), 25);
    const Vec2 beside = thing->position() + Vec2{60, 0};
    EXPECT_EQ(follow(rocketMover(battle.scope, thing, beside, {20, 2, 50})).size(), 53U);
}

TEST_F(Flights, AShakeAddsToOtherMovesAndLeavesNothingEvenIfCutShort) {
    const auto course = follow(shaker(battle, {.dx = 1, .parent = thing}));
    ASSERT_EQ(course.size(), 9U);
    EXPECT_EQ((std::vector{course[2], course[4], course[6], course[8]}),
              (std::vector<Vec2>{{101, 402}, {99, 398}, {100.5F, 401}, {100, 400}}));

    shaker(battle, {.dy = 30, .parent = thing});
    game.run(3);
    shaker(battle, {.dy = 8, .parent = thing});
    game.run(2);
    thing->x += 50;
    battle.scope.end();
    EXPECT_EQ(thing->position(), (Vec2{150, 400}));
}

TEST_F(Flights, NoShakeOfTheFieldShowsItsEdge) {
    const Rect field = game.screen.visible();
    const auto shown = [&] { return battle.mcBackContainer->contentTransform() * field; };
    shaker(battle, {.dy = 30});
    shaker(battle, {.dy = 8, .dx = 12, .time = 3});
    for (int tick = 0; tick < 13; ++tick) {
        game.run(1);
        EXPECT_TRUE(shown().grown(0.01F).contains(field)) << tick;
    }
    EXPECT_TRUE(field.grown(0.01F).contains(shown()));
}

TEST_F(Flights, AFlashGivesWayOnlyToAStrongerOneAndWithoutGoingDark) {
    const auto shown = [this] { return game.stage.find("flash"); };
    flashScreen(battle, {.alpha = 0.3F, .hold = 1000});
    const Ref<Node> faint = shown();
    flashScreen(battle, {.alpha = 0.3F});
    EXPECT_EQ(shown(), faint);
    game.run(10);
    flashScreen(battle, {.alpha = 0.9F});
    EXPECT_TRUE(faint->isRemoved());
    ASSERT_TRUE(shown());
    EXPECT_FLOAT_EQ(shown()->alpha, 0.3F);
    game.run(4);
    EXPECT_FLOAT_EQ(shown()->alpha, 0.9F);
}

TEST_F(Flights, BeamsAndRingsPointTheRightWay) {
    const auto beam = createLineEffect(battle, "light/BlueLight", {10, 20}, {310, 420});
    EXPECT_LT(dist2(beam->transform() * Vec2{0, -200}, {310, 420}), 0.01);

    const auto ring = createRound({0, 0}, 100, 4);
    EXPECT_LT(dist2(ring[0].place, {0, -70}), 0.01);
    EXPECT_LT(dist2(ring[1].place, {100, 0}), 0.01);
    EXPECT_LT(dist2(alongHeading(ring[3].rotation), {-1, 0}), 0.01);
    EXPECT_LT(createRound({0, 0}, 100, 1, 10)[0].place.x, 0);
}

}  // namespace
}  // namespace ravel
