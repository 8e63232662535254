// What is in it turns over with the player when he flips his phone from one landscape side to the
// other.
#pragma once

#include "engine/Device.h"
#include "engine/Scoped.h"

namespace ravel {

class Game;

class Rotator final : public Scoped<> {
public:
    explicit Rotator(Game& game);

private:
    void turn(Landscape side);

    const int time_;  // of a turn, in milliseconds
    Landscape side_ = Landscape::Right;
};

}  // namespace ravel
