// A tower on the world map. It has a map of its own, with battles on its floors and with ladders
// that open the way further up after a wait. The records of these places are in a list of their
// own, under the tower's name.
#pragma once

#include <vector>

#include "model/cards/Card.h"
#include "services/state/Calendar.h"

namespace ravel {

class Game;
struct NodeData;
struct NodeRecord;

/// To be called when the player visits the tower. The first visit opens the tower's first places.
/// Every visit opens the tower ladders whose wait is over.
void visitTower(Game& game, const NodeData& tower);
/// Returns the newest floor whose battle isn't won yet, or else the newest place.
const NodeRecord* currentFloor(const Game& game, const NodeData& tower);
/// Returns when each closed tower ladder will be ready. For a ladder that is ready already, this is
/// the present time.
std::vector<Seconds> towerLadderTimes(Game& game, const NodeData& tower);
/// Opens a tower ladder and the places after it, even if its wait isn't over. Sends
/// UPDATE_TOWER_MENU.
void openTowerLadder(Game& game, const NodeData& ladder);

/// Makes this floor's battle the next one. The tower becomes the last played place, so that the map
/// shows the tower after the battle.
void prepareFloor(Game& game, const NodeData& tower, const NodeData& floor);

/// Returns the number of crystals, from 0 to 3, for a win in which `livesLost` lives were lost.
int crystalsFor(int livesLost);

struct FloorWin {
    int crystals = 0;
    std::vector<CardRecord> cards{};  ///< the prizes for crystals that are new
};
/// Stores the crystals, opens the places that follow and pays the prizes, all in one save. Does
/// nothing if the floor isn't open.
FloorWin winFloor(Game& game, const NodeData& floor, int livesLost);

}  // namespace ravel
