/*
 * Looks up shipped pictures by their bare names as well as with the images folder in front and
 * .png at the end.
 */
#include <gtest/gtest.h>

#include "engine/Log.h"
#include "engine/Pictures.h"
#include "support/Folders.h"

namespace ravel {
namespace {

TEST(Pictures, AreFoundByTheirShortAndLongNames) {
    Log log;
    Pictures pictures(log, shippedFolders().assets);
    for (const char* name :
         {"towers/TowerRadius", "images/towers/TowerRadius.png", "coin", "images/coin.png"}) {
        EXPECT_TRUE(pictures.has(name)) << name;
    }
}

}  // namespace
}  // namespace ravel
