// What belongs to the player and to no model in particular: gems, energy, switches. The game owns
// it. Gems and energy change through the events ADD_GEM and ADD_ENERGY only.
#pragma once

#include <array>

#include "services/Observer.h"

namespace ravel {

class LoadSave;

class GameData {
public:
    static constexpr int MAX_ENERGY = 50;
    /// The factor on a battle's coins in game modes 1 to 3.
    static constexpr std::array<double, 3> gameModeMoneyArray{1, 0.75, 1.2};

    GameData(Scope& scope, Observer& observer, LoadSave& saves);

    int gems() const { return gems_; }
    int energy() const { return energy_; }

    int gameMode = 1;
    bool isMusicOn = true;
    bool isSoundOn = true;

private:
    int gems_ = 0;
    int energy_ = MAX_ENERGY;
};

}  // namespace ravel
