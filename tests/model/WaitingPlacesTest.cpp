// Tests of the places on the map that pay after a wait: the mine and the chest in the sea.
#include "model/cards/CardManager.h"
#include "model/map/AdsChests.h"
#include "model/map/LevelsManager.h"
#include "model/map/MapDefinitions.h"
#include "model/map/Mines.h"
#include "services/state/GameData.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

struct WaitingPlaces : testing::Test {
    // Puts the place on the map first, since the tests work with both its definition and the
    // player's record of it.
    const NodeData& open(const char* name) {
        game.levels.addLevel(name);
        return game.levels.getLevelDataFile(name);
    }
    TestGame game;
};

TEST_F(WaitingPlaces, AMineIsFullAtFirstAndThenRefillsSlowlyUpToItsCapacity) {
    const NodeData& mine = open("mine1");
    // The capacity and the period come from the definition, so the test holds when the balance of
    // the game changes.
    const int total = mine.as<node::Mine>().totalGems;
    const Seconds period = mine.as<node::Mine>().GEM_TIME;
    int gems = game.data.gems();
    EXPECT_EQ(takeGems(game, mine), total);
    gems += total;
    EXPECT_EQ(game.data.gems(), gems);
    EXPECT_EQ(takeGems(game, mine), 0);

    // Two and a half periods yield two gems. The half is not carried over: after the taking, the
    // next gem is a whole period away.
    game.calendar.advance(period * 5 / 2);
    EXPECT_EQ(takeGems(game, mine), 2);
    gems += 2;
    EXPECT_EQ(game.data.gems(), gems);
    EXPECT_EQ(nextGemTime(game, mine), game.data.getTime() + period);
    // A thousand periods fill the mine to its capacity and no further.
    game.calendar.advance(period * 1000);
    EXPECT_EQ(gemsReady(game, mine), total);
}

TEST_F(WaitingPlaces, AClockThatIsSetBackStopsNeitherMineNorChest) {
    const NodeData& mine = open("mine1");
    const NodeData& chest = open("adsChest1");
    takeGems(game, mine);
    openChest(game, chest);
    // The times stored by the taking and the opening now lie a year in the future. Taken
    // literally, they would block both places for that year; instead, one usual wait from the new
    // time is enough.
    game.calendar.advance(-365 * 24 * 3600);
    EXPECT_EQ(gemsReady(game, mine), 0);
    EXPECT_FALSE(isChestReady(game, chest)) << "the wait is as long as usual";
    game.calendar.advance(mine.as<node::Mine>().GEM_TIME);
    EXPECT_EQ(gemsReady(game, mine), 1);
    game.calendar.advance(chest.as<node::AdsChest>().time);
    EXPECT_TRUE(isChestReady(game, chest));
}

TEST_F(WaitingPlaces, TheFirstChestHoldsThePromisedCardAndLaterOnesOneCardOfTheirDeck) {
    const NodeData& chest = open("adsChest1");
    EXPECT_TRUE(isChestReady(game, chest));
    const std::vector<CardRecord> first = openChest(game, chest);
    ASSERT_EQ(first.size(), 1);
    // The promised name is read from the definition, and the card must be both returned and added
    // to the player's cards.
    const std::string& promised = chest.as<node::AdsChest>().firstWin.front();
    EXPECT_EQ(std::get<Card>(first[0]).name, promised);
    EXPECT_TRUE(std::ranges::count(game.cards.getMyCards(), promised, &Card::name));
    EXPECT_FALSE(isChestReady(game, chest));
    game.calendar.advance(chest.as<node::AdsChest>().time);
    EXPECT_TRUE(isChestReady(game, chest));
    // A copy of the definition gets a single prize, so that the draw from the deck has one
    // possible outcome.
    NodeData stocked = chest;
    stocked.win.front() = {Prize{"Elf"}};
    EXPECT_EQ(openChest(game, stocked), std::vector<CardRecord>{Card{"Elf"}});
}

}  // namespace
}  // namespace ravel
