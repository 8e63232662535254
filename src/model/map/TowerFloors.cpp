/*
 * Keeps the places of a tower, which are floors and ladders in one list of records under the
 * tower's name. `visitTower` fills that list first, and the other functions build on it. A ladder
 * is closed while its `time` isn't 0, and a floor's `progress` is the number of crystals already
 * paid.
 */
#include "model/map/TowerFloors.h"

#include "model/Game.h"
#include "model/cards/Reward.h"
#include "model/levels/LevelDefinitions.h"
#include "model/map/LevelsManager.h"
#include "model/map/NodeData.h"
#include "model/map/SideBattles.h"
#include "services/events/MapEvents.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

// Used on all places of the tower, so a floor's `time` has to stay 0.
bool isClosedLadder(const NodeRecord& place) { return place.time != 0; }

Seconds ladderWait(Game& game, const NodeRecord& ladder) {
    const NodeData& data = game.levels.getLevelDataFile(ladder.name);
    return game.timers.waitLeft(recordOf(game, data).time, data.as<node::Lock>().time);
}

}  // namespace

void visitTower(Game& game, const NodeData& tower) {
    const bool isFirstVisit = game.levels.getLevelsByType(tower.name).empty();
    if (isFirstVisit) {
        game.levels.addLevelType(tower.name);
        for (const std::string& place : tower.as<node::Tower>().startLevels)
            game.levels.addLevel(place, tower.name);
    }
    for (const NodeRecord* record : game.levels.getLevelsByType(tower.name)) {
        // Opening sets the time to 0, so the next visit skips this ladder and doesn't add its
        // successors again.
        if (isClosedLadder(*record) && ladderWait(game, *record) == 0)
            openTowerLadder(game, game.levels.getLevelDataFile(record->name));
    }
}

const NodeRecord* currentFloor(const Game& game, const NodeData& tower) {
    // When no battle is left to win, the last place in the list is used. The result is null if the
    // tower has no places yet.
    if (const NodeRecord* next = game.levels.getLastLevel(tower.name)) return next;
    const std::vector<const NodeRecord*> places = game.levels.getLevelsByType(tower.name);
    return places.empty() ? nullptr : places.back();
}

std::vector<Seconds> towerLadderTimes(Game& game, const NodeData& tower) {
    std::vector<Seconds> times;
    for (const NodeRecord* record : game.levels.getLevelsByType(tower.name)) {
        if (isClosedLadder(*record))
            times.push_back(game.data.getTime() + ladderWait(game, *record));
    }
    return times;
}

void openTowerLadder(Game& game, const NodeData& ladder) {
    game.levels.getLevelData(ladder.name)->time = 0;
    game.levels.addSuccessors(ladder.name);
    // Sent last, so that a menu that reads the records now finds the ladder open and the new
    // places added.
    game.observer.dispatchEvent(UPDATE_TOWER_MENU);
}

void prepareFloor(Game& game, const NodeData& tower, const NodeData& floor) {
    prepareSideBattle(game, floor, game.levelDefinitions.planOf(floor.level));
    // Must follow `prepareSideBattle`, which has just made the floor the last played place.
    game.levels.setLastPlayed(tower.name);
}

int crystalsFor(int livesLost) {
    // Up to 2 lost lives give 3 crystals, 3 to 9 give 2, 10 to 119 give 1, and 120 or more give
    // none.
    if (livesLost < 3) return 3;
    if (livesLost < 10) return 2;
    return livesLost < 120 ? 1 : 0;
}

FloorWin winFloor(Game& game, const NodeData& floor, int livesLost) {
    FloorWin win{crystalsFor(livesLost)};
    NodeRecord* record = game.levels.getLevelData(floor.name);
    // A win that isn't better than before pays and opens nothing, but its crystals are still
    // returned. This includes a first win with 0 crystals.
    if (!record || record->progress >= win.crystals) return win;

    const SaveScope oneSave(game.saves);
    Prizes prizes;
    // Pays just the new crystals: after 1 crystal, a win with 3 adds the prizes at index 1 and 2.
    for (int crystal = record->progress; crystal < win.crystals; ++crystal)
        prizes.insert(prizes.end(), floor.price[crystal].begin(), floor.price[crystal].end());
    // Has to be read before `progress` is overwritten, or the places that follow would stay
    // closed.
    const bool isFirstWin = record->progress == 0;
    if (isFirstWin) game.levels.addSuccessors(floor.name);
    record->progress = win.crystals;
    win.cards = payReward(game, drawPrizes(game, prizes)).cards;
    return win;
}

}  // namespace ravel
