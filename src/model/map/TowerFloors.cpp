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

Seconds ladderWait(Game& game, const NodeRecord& ladder) {
    const NodeData& data = game.levels.getLevelDataFile(ladder.name);
    return game.timers.waitLeft(recordOf(game, data).time, data.as<node::Lock>().time);
}

}  // namespace

void visitTower(Game& game, const NodeData& tower) {
    if (game.levels.getLevelsByType(tower.name).empty()) {
        game.levels.addLevelType(tower.name);
        for (const std::string& place : tower.as<node::Tower>().startLevels)
            game.levels.addLevel(place, tower.name);
    }
    for (const NodeRecord* record : game.levels.getLevelsByType(tower.name)) {
        if (record->time != 0 && ladderWait(game, *record) == 0)
            openTowerLadder(game, game.levels.getLevelDataFile(record->name));
    }
}

const NodeRecord* currentFloor(const Game& game, const NodeData& tower) {
    if (const NodeRecord* next = game.levels.getLastLevel(tower.name)) return next;
    const std::vector<const NodeRecord*> places = game.levels.getLevelsByType(tower.name);
    return places.empty() ? nullptr : places.back();
}

std::vector<Seconds> towerLadderTimes(Game& game, const NodeData& tower) {
    std::vector<Seconds> times;
    for (const NodeRecord* record : game.levels.getLevelsByType(tower.name)) {
        if (record->time != 0) times.push_back(game.data.getTime() + ladderWait(game, *record));
    }
    return times;
}

void openTowerLadder(Game& game, const NodeData& ladder) {
    game.levels.getLevelData(ladder.name)->time = 0;
    game.levels.addSuccessors(ladder.name);
    game.observer.dispatchEvent(UPDATE_TOWER_MENU);
}

void prepareFloor(Game& game, const NodeData& tower, const NodeData& floor) {
    prepareSideBattle(game, floor, game.levelDefinitions.planOf(floor.level));
    game.levels.setLastPlayed(tower.name);
}

int crystalsFor(int livesLost) {
    return livesLost < 3 ? 3 : livesLost < 10 ? 2 : livesLost < 120 ? 1 : 0;
}

FloorWin winFloor(Game& game, const NodeData& floor, int livesLost) {
    FloorWin win{crystalsFor(livesLost)};
    NodeRecord* record = game.levels.getLevelData(floor.name);
    if (!record || record->progress >= win.crystals) return win;

    const SaveScope oneSave(game.saves);
    Prizes prizes;
    for (int crystal = record->progress; crystal < win.crystals; ++crystal)
        prizes.insert(prizes.end(), floor.price[crystal].begin(), floor.price[crystal].end());
    if (record->progress == 0) game.levels.addSuccessors(floor.name);
    record->progress = win.crystals;
    win.cards = payReward(game, drawPrizes(game, prizes)).cards;
    return win;
}

}  // namespace ravel
