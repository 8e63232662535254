/*
 * Presses the extra buttons that the windows of side battles offer when the platform's isTest flag
 * is set, and checks that they change the record of the place, in memory and in the save. The
 * fixture opens a window for a place, taps buttons by name, and reads a record back through a
 * second game on the same folder.
 */
#include "model/map/LevelsManager.h"
#include "model/map/Outposts.h"
#include "model/map/TimeEvents.h"
#include "screens/sidebattles/StartAvanpostMenu.h"
#include "screens/sidebattles/StartEventMenu.h"
#include "screens/sidebattles/StartPudgeMenu.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

struct TestersPlaces : testing::Test {
    TestersPlaces() : game(platform()) { game.saves.init(); }
    Platform platform() const {
        Platform platform = testPlatform(documents.path);
        platform.flags.isTest = true;
        return platform;
    }
    // Returns the game's own record, not a copy, so the changes made by later presses can be read
    // from it.
    template <class Menu>
    NodeRecord& open(const char* place) {
        NodeRecord& record = *game.levels.addLevel(place);
        game.stage.add<Menu>(game, game.levels.getLevelDataFile(place));
        game.run(FRAMES_PER_SECOND);
        return record;
    }
    void press(const std::vector<std::string>& buttons) {
        for (const std::string& name : buttons) {
            game.tapOn(name);
            game.run(2);
        }
    }
    /// Returns the place's record as it is stored two seconds later.
    NodeRecord stored(const std::string& place) {
        // Nothing here asks for a save; the game has to write it by itself within this time.
        game.run(2 * FRAMES_PER_SECOND);
        TestGame later(platform());
        later.saves.init();
        return *later.levels.getLevelData(place);
    }

    TempFolder documents;
    TestGame game;
};

TEST_F(TestersPlaces, MovesTheDayOfAnOutpostAndEndsItsRest) {
    NodeRecord& outpost = open<StartAvanpostMenu>("avanpost1");
    // Puts the end of the rest an hour ahead, so that there is something for "Reset Time" to end.
    outpost.time = game.data.getTime() + HOUR;
    // From day 1 the presses lead to 2, 3 and back to 2.
    press({"+++", "+++", "---", "Reset Time"});
    EXPECT_EQ(outpost.day, 2);
    EXPECT_EQ(phaseOf(game, game.levels.getLevelDataFile(outpost.name)).state,
              OutpostState::Attacked);
    // The first press leads from 2 to 1, the second must stop there.
    press({"---", "---"});
    EXPECT_EQ(outpost.day, 1) << "day 1 is the first";
    EXPECT_EQ(stored(outpost.name), outpost);
}

TEST_F(TestersPlaces, ChangesTheWinsOnAnIslandAsDoesATapOnADay) {
    NodeRecord& island = open<StartPudgeMenu>("pudgeIslend1");
    // Twelve presses are more than the island has room for, so the count has to stop at 9.
    press(std::vector<std::string>(12, "+++"));
    EXPECT_EQ(island.winCount, 9) << "short of the last chest";
    press({"---"});
    EXPECT_EQ(island.winCount, 8);

    const Vec2 firstDay{200, 615};
    const Vec2 thirdDay{602, 615};
    // The same spot gives 2 wins and then 4, so the row of days has moved between the taps; a
    // place on the screen doesn't stand for a fixed day.
    for (const auto& [day, won] : {std::pair{thirdDay, 2}, {thirdDay, 4}, {firstDay, 1}}) {
        game.run(5 * FRAMES_PER_SECOND);  // the days come back from the last one
        game.tap(day);
        EXPECT_EQ(island.progress, won);
    }
    press({"Reset Day"});
    EXPECT_EQ(island.progress, 0);
    EXPECT_EQ(stored(island.name), island);
}

TEST_F(TestersPlaces, ChoosesTheBattleBehindTheGateAndNeverClosesIt) {
    NodeRecord& event = open<StartEventMenu>("timeEvent1");
    const NodeData& gate = game.levels.getLevelDataFile(event.name);
    visitEvent(game, gate);
    press({"PROGRESS 3", "LEVEL 4", "WIN_STR 2"});
    EXPECT_EQ(event.zone, 3);
    EXPECT_EQ(event.level, 4);
    EXPECT_EQ(event.winCount, 2);
    prepareEvent(game, gate);
    EXPECT_EQ(event.levels.size(), 5);
    // The five fields were chosen for zone 3. Changing the zone must drop them, or the next battle
    // would be played on fields of the old zone.
    press({"PROGRESS 1"});
    EXPECT_TRUE(event.levels.empty()) << "the next start chooses new fields";
    EXPECT_TRUE(visitEvent(game, gate).isOpen);
    EXPECT_EQ(stored(event.name), event);
}

}  // namespace
}  // namespace ravel
