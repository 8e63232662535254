// Tests of a tower from the first visit to the top, and of the waits for its ladders and for the
// slow portal.
#include <gmock/gmock.h>

#include "model/Costs.h"
#include "model/cards/CardManager.h"
#include "model/levels/BattleSetup.h"
#include "model/map/LevelsManager.h"
#include "model/map/NodeData.h"
#include "model/map/PortalWaits.h"
#include "model/map/TowerFloors.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

using testing::ElementsAre;

// The constructor opens the tower and visits it once, so a test starts with the first floor
// already open.
struct TowerFloors : testing::Test {
    TowerFloors() {
        game.saves.init();
        game.levels.addLevel("tower1");
        visitTower(game, tower());
    }

    const NodeData& place(const char* name) const { return game.levels.getLevelDataFile(name); }
    const NodeData& tower() const { return place("tower1"); }
    std::string current() const { return currentFloor(game, tower())->name; }
    // Returns the names of the records of this tower that exist so far; a floor without a record
    // is not open yet.
    std::vector<std::string> open() const {
        std::vector<std::string> names;
        for (const NodeRecord* record : game.levels.getLevelsByType("tower1"))
            names.push_back(record->name);
        return names;
    }

    TempFolder documents;
    // Must stay below documents, whose path it needs when it is built and whose folder it uses
    // until it is destroyed.
    TestGame game{testPlatform(documents.path)};
};

TEST_F(TowerFloors, PayEachCrystalOnceAndSaveItAtOnce) {
    EXPECT_THAT(open(), ElementsAre("towerLevel1"));
    const int gems = game.data.gems();
    const std::size_t cards = game.cards.cards().size();

    // Five lost lives give two crystals, and this first win pays for both.
    EXPECT_EQ(winFloor(game, place("towerLevel1"), 5).cards.size(), 2);
    EXPECT_EQ(game.data.gems(), gems + 1);
    EXPECT_THAT(open(), ElementsAre("towerLevel1", "towerLevel2"));
    EXPECT_EQ(current(), "towerLevel2");

    // With no life lost there are three crystals. Two were paid before, so the win returns the
    // prize of the third one, two Ninjas. The same win once more returns nothing.
    const FloorWin better = winFloor(game, place("towerLevel1"), 0);
    EXPECT_EQ(better.cards, (std::vector<CardRecord>(2, Card{"Ninja", CardKind::Defender})));
    EXPECT_TRUE(winFloor(game, place("towerLevel1"), 0).cards.empty());
    EXPECT_TRUE(winFloor(game, place("towerLevel3"), 0).cards.empty()) << "it is not open";

    // A second game reads the same folder while the first is still running and has had no frame to
    // save in, so winFloor itself must have stored the result.
    TestGame later(testPlatform(documents.path));
    later.saves.init();
    EXPECT_EQ(later.data.gems(), gems + 1);
    EXPECT_EQ(later.cards.cards().size(), cards + 2);
    // The record keeps the best result, three crystals, and not the two of the first win.
    EXPECT_EQ(later.levels.getProgress("towerLevel1"), 3);
}

TEST_F(TowerFloors, LeaveThePlayerAtTheTowerAfterABattle) {
    prepareFloor(game, tower(), place("towerLevel1"));
    EXPECT_EQ(game.nextBattle->node, "towerLevel1");
    EXPECT_FALSE(game.nextBattle->balance.enemys.empty());
    // The battle is set up for the floor, but the last played level stays the tower, so these two
    // must not be mixed up.
    EXPECT_EQ(game.levels.lastPlayedLevel().name, "tower1");
}

TEST_F(TowerFloors, OpenALadderAtTheFirstVisitAfterItsTime) {
    // 119 lost lives still give one crystal, the least a win can have, and that is enough to open
    // the next place.
    for (const char* floor : {"towerLevel1", "towerLevel2", "towerLevel3"})
        winFloor(game, place(floor), 119);
    EXPECT_EQ(current(), "towerBridge1");
    // One second before the end a visit still finds the ladder waiting. At exactly the full time
    // the next visit opens it, and the floor behind it becomes the current one.
    const Seconds wait = place("towerBridge1").as<node::Lock>().time;
    game.calendar.advance(wait - 1);
    visitTower(game, tower());
    EXPECT_EQ(towerLadderTimes(game, tower()).size(), 1);
    game.calendar.advance(1);
    visitTower(game, tower());
    EXPECT_TRUE(towerLadderTimes(game, tower()).empty());
    EXPECT_EQ(current(), "towerLevel4");
}

TEST(Crystals, CountTheLivesThatWereLost) {
    // The cases lie on both sides of each limit: up to 2 lost lives give three crystals, up to 9
    // two, up to 119 one, and 120 none.
    constexpr std::pair<int, int> CASES[]{{0, 3},  {2, 3},   {3, 2},  {9, 2},
                                          {10, 1}, {119, 1}, {120, 0}};
    for (const auto& [lost, crystals] : CASES) EXPECT_EQ(crystalsFor(lost), crystals) << lost;
}

TEST(PortalWaits, GetCheaperWithEachFilmAndAFilmPauseFollowsUnlessTheyAreOver) {
    TestGame game;
    game.saves.init();
    NodeRecord& record = *game.levels.addLevel("bridge1_2");
    const NodeData& portal = game.levels.getLevelDataFile(record.name);
    const Seconds film = MINUTE * game.costs.ADS_SKIP_TIME;
    // The wait is as long as two films, so the first film leaves half of it and the second ends it
    // exactly.
    record.time = game.data.getTime() + 2 * film;
    const int price = portalSkipPrice(game, portal);
    EXPECT_EQ(price, getCrystalsByTime(game.costs, 2 * film));

    shortenPortalWait(game, portal, false);
    EXPECT_EQ(portalWait(game, portal), film);
    EXPECT_LT(portalSkipPrice(game, portal), price);
    EXPECT_EQ(portalFilmPause(game, portal), 0);
    // This call asks for a pause, unlike the one before, but the wait is now over, so there is no
    // next film to hold back.
    shortenPortalWait(game, portal, true);
    EXPECT_EQ(portalWait(game, portal), 0);
    EXPECT_EQ(portalFilmPause(game, portal), 0);

    record.time = game.data.getTime() + 2 * film;
    // Here one film's time is left, so the pause does start; it lasts a minute of the game's
    // calendar.
    shortenPortalWait(game, portal, true);
    EXPECT_EQ(portalFilmPause(game, portal), MINUTE);
    game.calendar.advance(MINUTE);
    EXPECT_EQ(portalFilmPause(game, portal), 0);
}

}  // namespace
}  // namespace ravel
