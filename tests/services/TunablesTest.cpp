/*
 * Checks that values from JSON reach the offered variables only if path, type and range all fit.
 */
#include <gtest/gtest.h>

#include "engine/Log.h"
#include "services/saves/SaveValue.h"
#include "services/state/Tunables.h"

namespace ravel {
namespace {

TEST(Tunables, OnlyWhatIsOfferedAndFitsIsChanged) {
    Log log;
    Tunables tunables(log);
    int price = 5;
    double share = 0.5;
    tunables.offer("Shop>prices>2", price, 1, 100);
    tunables.offer("Shop>share", share, 0.0, 1.0);

    // Array elements are counted from 1, so "Shop>prices>2" takes the 8; nobody offered "gems", so
    // the 9 goes nowhere.
    tunables.addIt(Json::parse(R"({"prices": [7, 8], "share": 0.25, "gems": 9})"), "Shop");
    for (const char* unfit : {"0", "101", "2.5", "\"9\"", "null"}) {
        tunables.addIt({{"prices", {{"2", Json::parse(unfit)}}}}, "Shop");
    }
    tunables.addIt({{"share", 1}}, "Forge");
    EXPECT_EQ(price, 8);
    EXPECT_EQ(share, 0.25);
}

}  // namespace
}  // namespace ravel
