// A group that rotates smoothly when the player turns the phone upside down.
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

    const int time_;  // duration of the rotation in milliseconds
    Landscape side_ = Landscape::Right;
};

}  // namespace ravel
