// Gives the player a point of energy at regular intervals, even while the game is closed. While the
// map is shown, points are paid as soon as they are due. Elsewhere they are paid only if the player
// needs more energy than he has, so that he never buys energy that he would get anyway. The game
// owns this object, and it is part of the save.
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

    /// Pays all points that are due since the last payment. Returns when the next point will be
    /// due, or 0 if the player has the maximum.
    Seconds checkEnergy();

private:
    GameData& data_;
    Observer& observer_;
    const Seconds period_;
    Seconds growingSince_ = 0;  // when the next point began to grow
};

}  // namespace ravel
