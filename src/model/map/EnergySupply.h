// Energy grows by itself, a point every so often, also while the game is closed. The player gets
// it on the map; elsewhere only if he has less than he is asked for, so that none is sold to him
// that is his already. The game owns this, and it is part of the save.
#pragma once

#include "services/state/Calendar.h"

namespace ravel {

class GameData;
class LoadSave;
class Observer;

class EnergySupply {
public:
    /// A point comes every `period` seconds.
    EnergySupply(LoadSave& saves, GameData& data, Observer& observer, Seconds period);

    /// Pays all points that have come since the last time, and the next begins to grow anew.
    /// Answers when it will be there; 0 if the player has as much as he can hold.
    Seconds checkEnergy();

private:
    GameData& data_;
    Observer& observer_;
    const Seconds period_;
    Seconds growingSince_ = 0;  // from when on the next point grows
};

}  // namespace ravel
