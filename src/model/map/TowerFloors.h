// A tower on the map, with a map of its own: battles floor by floor, and tower ladders that take a
// while to be mended. Its places have a list of records under the tower's name.
#pragma once

#include <vector>

#include "model/cards/Card.h"
#include "services/state/Calendar.h"

namespace ravel {

class Game;
struct NodeData;
struct NodeRecord;

/// Opens its first places at the first visit, and at every visit the ladders that are ready.
void visitTower(Game& game, const NodeData& tower);
/// The place that comes next: the newest battle to be won, or else the newest place.
const NodeRecord* currentFloor(const Game& game, const NodeData& tower);
/// When the tower ladders that are not open yet will be ready, or were.
std::vector<Seconds> towerLadderTimes(Game& game, const NodeData& tower);
/// Opens a tower ladder, even before its time, and the places after it. Sends UPDATE_TOWER_MENU.
void openTowerLadder(Game& game, const NodeData& ladder);

/// Makes that the next battle. On the map the player stays at the tower.
void prepareFloor(Game& game, const NodeData& tower, const NodeData& floor);

/// For a win at the cost of `livesLost` lives. Three is the most, and it may be none.
int crystalsFor(int livesLost);

struct FloorWin {
    int crystals = 0;
    std::vector<CardRecord> cards{};  ///< for those crystals that are new
};
/// Stores the crystals, opens what follows and pays, all in one save. A floor that is not open
/// keeps and pays nothing.
FloorWin winFloor(Game& game, const NodeData& floor, int livesLost);

}  // namespace ravel
