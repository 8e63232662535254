#include <gtest/gtest.h>

#include "battle/Way.h"

namespace ravel {
namespace {

TEST(Path, LetsAWalkerGoOnWhereHeWasThoughHisRoadCrossesItself) {
    Road road;  // to the right, round a corner and back down across itself
    for (int x = 0; x <= 400; x += 10) road.emplace_back(static_cast<float>(x), 300.F);
    for (int x = 400; x >= 200; x -= 10) road.emplace_back(static_cast<float>(x), 100.F);
    for (int y = 100; y <= 600; y += 10) road.emplace_back(200.F, static_cast<float>(y));
    const Path path(road, 1);
    const int first = 21, second = 83;  // the crossing
    for (const int from : {first - 6, first, first + 6})
        EXPECT_EQ(path.resume({203, 305}, from), first) << from;
    for (const int from : {second - 6, second, second + 6})
        EXPECT_EQ(path.point(path.resume({203, 305}, from)).x, 200) << from;
    EXPECT_NEAR(path.resume({203, 305}, second), second, 1);
    EXPECT_EQ(path.resume({100, 310}, second), path.nearest({100, 310}));
}

}  // namespace
}  // namespace ravel
