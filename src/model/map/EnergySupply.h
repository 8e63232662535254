// Energy comes back by itself, a point every so often, also while the game is closed. The game owns
// this, and it is part of the save.
#pragma once

#include "services/state/Calendar.h"

namespace ravel {

class GameData;
class LoadSave;
class Observer;

class EnergySupply {
public:
    EnergySupply(LoadSave& saves, GameData& data, Observer& observer);

    /// Pays all that has come since the last time, in points of `period` seconds. Answers when the
    /// next will be there; 0 if the player has as much as he can hold.
    Seconds checkEnergy(Seconds period);

private:
    GameData& data_;
    Observer& observer_;
    Seconds time_ = 0;  // from when on it is counted
};

}  // namespace ravel
