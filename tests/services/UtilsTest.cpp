/*
 * Pins down the exact results of small helpers for text, prices and geometry, mostly at their edge
 * cases.
 */
#include <gtest/gtest.h>

#include "services/Utils.h"

namespace ravel {
namespace {

TEST(Utils, ReplaceFillsPlaceholdersInAnyOrderAndLeavesThoseWithoutAValue) {
    EXPECT_EQ(replace("{2} of {1}, {2}!", {3, 10}), "10 of 3, 10!");
    EXPECT_EQ(replace("{1} {2} {3} {4}", {2400.0, 9.99, 0.3F, "{1}"}), "2400 9.99 0.3 {1}");
    // Numbering starts at 1, so {0} stays as it is. Of {{1}} only the inner part is filled, which
    // leaves {a}.
    EXPECT_EQ(replace("{0} {2} {x} {} {{1}} {1", {"a"}), "{0} {2} {x} {} {a} {1");
}

TEST(Utils, TicksAreWrittenAsSecondsAndHundredths) {
    // There are 30 ticks in a second and the rest is cut, not rounded: 95 / 30 = 3.166 gives 3:16.
    EXPECT_EQ(getITime(1), "0:03");
    EXPECT_EQ(getITime(95), "3:16");
    EXPECT_EQ(getITime(900), "30:00");
}

TEST(Utils, ThePriceBeforeADiscountIsWrittenLikeTheStores) {
    // The price is divided by what the discount leaves. A price ending in 99 keeps that ending:
    // 4.99 / 0.7 = 7.13 becomes 7.99. Separators of thousands and zero cents are dropped.
    const std::tuple<const char*, double, const char*> CASES[]{
        {"$4.99", 0.3, "$7.99"},        {"4,99 €", 0.5, "9,99 €"},
        {"$5.00", 0.5, "$10"},          {"$5.49", 0.5, "$10.98"},
        {"1 299,00 ₽", 0.5, "2598 ₽"},  {"¥1,200", 0.3, "¥1714"},
        {"$1,234.56", 0.2, "$1543.19"}, {"1.234,56 €", 0.5, "2469,12 €"},
        {"120 руб.", 0.5, "240 руб."},  {"free", 0.5, "free"},
    };
    for (const auto& [price, discount, before] : CASES)
        EXPECT_EQ(addPercent(price, discount), before);
}

TEST(Utils, ACubeContainsPointsNearItsMiddle) {
    // With the middle at 10 and a width of 10, 14 is inside, but the edge at 15 is not.
    EXPECT_TRUE(isInCube({14, 0}, {10, 0}, {10, 2}));
    EXPECT_FALSE(isInCube({15, 0}, {10, 0}, {10, 2}));
}

TEST(Utils, ALineIsDividedIntoEqualSteps) {
    // Only whole steps count: 100 / 40 gives 2 steps of 50, and the start itself is not listed. A
    // step longer than the line gives no points.
    EXPECT_EQ(getPointsArray({}, {100, 0}, 40), (std::vector<Vec2>{{50, 0}, {100, 0}}));
    EXPECT_TRUE(getPointsArray({}, {100, 0}, 150).empty());
}

}  // namespace
}  // namespace ravel
