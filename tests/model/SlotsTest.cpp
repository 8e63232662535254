#include <gmock/gmock.h>

#include <filesystem>

#include "services/constants/NewGame.h"
#include "services/events/CardEvents.h"
#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"
#include "services/state/GameData.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

using testing::ElementsAre;

/// Slot n holds a game with n thousand gems. That of slot 3 is loaded, but its gems aren't saved
/// yet.
struct Slots : testing::Test {
    Slots() {
        game.saves.init();
        for (int slot = 1; slot <= LoadSave::SLOT_COUNT; ++slot) {
            EXPECT_TRUE(game.saves.selectSlot(slot));
            game.saves.save();
            game.observer.dispatchEvent(ADD_GEM, 1000 * slot - game.data.gems());
        }
    }
    Platform platform() const {
        Platform platform = testPlatform(documents.path);
        platform.logSink = {};
        return platform;
    }
    /// Returns the gems of each slot as the next start finds them; 0 for an empty slot.
    std::vector<int> gems() const {
        TestGame later(platform());
        std::vector<int> found;
        for (int slot = 1; slot <= LoadSave::SLOT_COUNT; ++slot)
            found.push_back(valueOr(later.saves.getSlotData(slot).value_or(Json()), "gems", 0));
        return found;
    }

    TempFolder documents;
    TestGame game{platform()};
};

TEST_F(Slots, EachKeepsItsOwnGameEvenWhatWasNotSavedYet) {
    game.data.crowns = 9;
    game.saves.selectSlot(1);
    EXPECT_EQ(game.data.crowns, 0);
    game.observer.dispatchEvent(ADD_GEM, 1);
    game.saves.selectSlot(3);
    EXPECT_EQ(game.data.crowns, 9);
    EXPECT_THAT(gems(), ElementsAre(1001, 2000, 3000));
}

TEST_F(Slots, ADeletedGameStaysDeletedThoughItWasBeingPlayed) {
    EXPECT_TRUE(game.saves.clearSlot(2));
    EXPECT_EQ(game.data.gems(), 3000);
    EXPECT_TRUE(game.saves.clearSlot(3));
    game.exit();
    EXPECT_THAT(gems(), ElementsAre(1000, 0, 0));
    game.saves.selectSlot(2);
    game.saves.save();
    EXPECT_THAT(gems(), ElementsAre(1000, START_GEMS_COUNT, 0));
}

TEST_F(Slots, AGameThatCannotBeSavedIsNotClosedButItsSlotCanBeCleared) {
    // A folder of that name prevents the game from being saved, since no file can replace it.
    for (const char* file : {"/ravelmoor3.dat", "/support3.dat"}) {
        deleteFile(documents.path + file);
        std::filesystem::create_directory(documents.path + file);
    }
    EXPECT_FALSE(game.saves.selectSlot(1));
    EXPECT_EQ(game.data.gems(), 3000);
    EXPECT_TRUE(game.saves.clearSlot(3));
    EXPECT_TRUE(game.saves.selectSlot(1));
    EXPECT_THAT(gems(), ElementsAre(1000, 2000, 0));
}

}  // namespace
}  // namespace ravel
