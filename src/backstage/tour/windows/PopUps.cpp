// Windows that nothing in the game opens yet.
#include "backstage/tour/WordedWindows.h"
#include "model/cards/CardTypes.h"
#include "model/map/LevelBattle.h"
#include "model/map/LevelsManager.h"
#include "model/map/NodeData.h"
#include "model/map/TowerFloors.h"
#include "screens/map/BridgeMenu.h"
#include "screens/map/TowerRoom.h"
#include "screens/results/WinMenuTower.h"
#include "screens/shop/AdsWheel.h"
#include "screens/shop/BuyNoAdsMenu.h"
#include "screens/shop/ShareMenu.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

// Prepares the saved state that each window needs, then opens it. `portal` and `tower` write to
// the player's level records, `noFilms` sets an entry in the game's data, and `towerWin` plans a
// battle. In each case the state comes first and the window last, so that the window finds it when
// it is built.
Ref<Node> portal(Showing& s) {
    NodeRecord& record = *s.game.levels.addLevel("bridge1_2");
    // `record` is a reference, so this changes the stored record itself. The time lies an hour
    // ahead.
    record.time = s.game.data.getTime() + HOUR;
    return s.add<BridgeMenu>(s.game, s.game.levels.getLevelDataFile(record.name));
}

/// The tower's room; the place `caseName` is the last one that is open.
Ref<Node> tower(Showing& s) {
    const NodeData& place = s.game.levels.getLevelDataFile("tower1");
    s.game.levels.addLevel(place.name);
    visitTower(s.game, place);
    // Walks up the tower and stops at the chosen place. For "towerLevel3", the first two levels
    // are won and the loop ends. "towerLevel4" isn't in the list, so all four places are won and
    // it is opened only as a successor.
    for (const char* name : {"towerLevel1", "towerLevel2", "towerLevel3", "towerBridge1"}) {
        // Must come before the changes below, or the chosen place would count as won, too.
        if (s.caseName == name) break;
        s.game.levels.addLevel(name, place.name)->progress = 1;
        s.game.levels.addSuccessors(name);
    }
    return s.add<TowerRoom>(s.game, place);
}

Ref<Node> noFilms(Showing& s) {
    // Set before the window is built, so that it is already there if the constructor reads it.
    s.game.data.data["IT_1_TEST"] = "TEST_B";
    return s.add<BuyNoAdsMenu>(s.game);
}

Ref<Node> towerWin(Showing& s) {
    // The window's button leads back to the present battle, so there must be one.
    s.game.nextBattle = std::make_shared<BattlePlan>(planLevel(s.game, "level4"));
    return s.add<WinMenuTower>(s.game, FloorWin{3, s.game.cardTypes.getCards({"G1", "E10"})});
}

const WordedWindows POP_UPS{
    WordedWindows::Over::Map,
    {
        {"gem-wheel", openWindow<AdsWheel>},
        {"slow-portal", portal},
        {"tower-room", tower,
         eachOf({"towerLevel1", "towerLevel2", "towerLevel3", "towerBridge1", "towerLevel4"})},
        {"tower-win", towerWin},
        {"no-films", noFilms},
        {"share-reward", openWindow<ShareMenu>},
    }};

}  // namespace
}  // namespace ravel
