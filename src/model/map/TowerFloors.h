// A tower on the world map, which has a map of its own with battles on its floors, and with tower
// ladders that open after a wait. Its places have their own list of records, under the tower's
// name.
#pragma once

#include <vector>

#include "model/cards/Card.h"
#include "services/state/Calendar.h"

namespace ravel {

class Game;
struct NodeData;
struct NodeRecord;

/// Opens the tower's first places when the player first visits it. Every visit opens the tower
/// ladders whose wait is over.
void visitTower(Game& game, const NodeData& tower);
/// Returns the newest battle that isn't won yet, or else the newest place.
const NodeRecord* currentFloor(const Game& game, const NodeData& tower);
/// Returns when each closed tower ladder will be ready. If it is ready already, that is now.
std::vector<Seconds> towerLadderTimes(Game& game, const NodeData& tower);
/// Opens a tower ladder and the places after it, even if its wait isn't over. Sends
/// UPDATE_TOWER_MENU.
void openTowerLadder(Game& game, const NodeData& ladder);

/// Makes this floor's battle the next one. The tower becomes the last played place, so the map
/// shows the player there.
void prepareFloor(Game& game, const NodeData& tower, const NodeData& floor);

/// Returns the number of crystals for a win in which `livesLost` lives were lost, from 0 to 3.
int crystalsFor(int livesLost);

struct FloorWin {
    int crystals = 0;
    std::vector<CardRecord> cards{};  ///< the prizes for crystals that are new
};
/// Stores the crystals, opens the places that follow and pays the prizes, all in one save. A floor
/// that isn't open stores and pays nothing.
FloorWin winFloor(Game& game, const NodeData& floor, int livesLost);

}  // namespace ravel
