#include "services/GameData.h"
#include "services/LoadSave.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

int gemsAfterRestart(const TempFolder& documents) {
    TestGame game(testPlatform(documents.path));
    game.saves.init();
    return game.data.gems();
}

TEST(Save, TheNewestWholeCopyIsLoadedAndABrokenOneKeptAside) {
    const TempFolder documents;
    {
        TestGame game(testPlatform(documents.path));
        game.saves.init();
        game.observer.dispatchEvent(ADD_GEM, 1);
        const SaveScope bargain(game.saves);
        game.observer.dispatchEvent(ADD_GEM, 100);
        game.observer.dispatchEvent(ADD_GEM, -90);
    }
    EXPECT_EQ(gemsAfterRestart(documents), START_GEMS_COUNT + 11);

    ASSERT_FALSE(writeFile(documents.path + "/ravelmoor.dat", R"([{"gems": 9)"));
    EXPECT_EQ(gemsAfterRestart(documents), START_GEMS_COUNT + 1);
    EXPECT_TRUE(fileExists(documents.path + "/ravelmoor.dat.bad"));
}

}  // namespace
}  // namespace ravel
