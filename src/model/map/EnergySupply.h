// Gives the player a point of energy at regular intervals, even while the game is closed. The map
// pays the points; elsewhere they are paid only if the player needs more than he has, so that he
// never buys energy that he would get anyway. The game owns this object, and it is part of the
// save.
#pragma once

#include "services/state/Calendar.h"

namespace ravel {

class GameData;
class LoadSave;
class Observer;

class EnergySupply {
public:
    /// `period` is the number of seconds for one point.
    EnergySupply(LoadSave& saves, GameData& data, Observer& observer, Seconds period);

    /// Pays all points that have grown since the last payment. Returns when the next point will be
    /// ready; 0 if the player has the maximum.
    Seconds checkEnergy();

private:
    GameData& data_;
    Observer& observer_;
    const Seconds period_;
    Seconds growingSince_ = 0;  // when the next point began to grow
};

}  // namespace ravel
