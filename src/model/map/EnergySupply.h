// Energy comes back by itself, a point every so often, on every screen and also while the game is
// closed. So whoever asks the `GameData` for it finds what has come by now. The game owns this, and
// it is part of the save.
#pragma once

#include "engine/Scope.h"
#include "services/state/Calendar.h"

namespace ravel {

class Device;
class GameData;
class LoadSave;
class Observer;

class EnergySupply {
public:
    /// A point comes every `period` seconds.
    EnergySupply(Scope& scope, Device& device, LoadSave& saves, GameData& data, Observer& observer,
                 Seconds period);

    /// Pays all points that have come since the last time, and the next begins to grow anew.
    /// Answers when it will be there; 0 if the player has as much as he can hold.
    Seconds checkEnergy();

private:
    GameData& data_;
    Observer& observer_;
    const Seconds period_;
    Seconds time_ = 0;  // from when on the next point grows
};

}  // namespace ravel
