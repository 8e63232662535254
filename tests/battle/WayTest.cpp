/*
 * Puts a walker back on a path that crosses itself, and checks that the last point he reached
 * decides which of the two legs he goes on along.
 */
#include <gtest/gtest.h>

#include "battle/Way.h"

namespace ravel {
namespace {

TEST(Path, LetsAWalkerGoOnFromWhereHeWasThoughHisRoadCrossesItself) {
    Road road;  // leads to the right, turns back higher up, and comes down across its beginning
    for (int x = 0; x <= 400; x += 10) road.emplace_back(static_cast<float>(x), 300.F);
    for (int x = 400; x >= 200; x -= 10) road.emplace_back(static_cast<float>(x), 100.F);
    for (int y = 100; y <= 600; y += 10) road.emplace_back(200.F, static_cast<float>(y));
    const Path path(road, 1);
    // Counted from 1, (200, 300) is point 21 on the first leg, and on the way down it is point 41
    // + 21 + 21 = 83.
    const int firstCrossing = 21, secondCrossing = 83;  // where the road crosses itself
    const Vec2 besideCrossing{203, 305}, farFromCrossing{100, 310};
    for (const int lastPoint : {firstCrossing - 6, firstCrossing, firstCrossing + 6})
        EXPECT_EQ(path.resume(besideCrossing, lastPoint), firstCrossing) << lastPoint;
    for (const int lastPoint : {secondCrossing - 6, secondCrossing, secondCrossing + 6})
        EXPECT_EQ(path.point(path.resume(besideCrossing, lastPoint)).x, 200) << lastPoint;
    // (203, 305) is exactly as far from (200, 300) as from (200, 310), so the neighbouring point
    // is right, too.
    EXPECT_NEAR(path.resume(besideCrossing, secondCrossing), secondCrossing, 1);
    EXPECT_EQ(path.resume(farFromCrossing, secondCrossing), path.nearest(farFromCrossing));
}

}  // namespace
}  // namespace ravel
