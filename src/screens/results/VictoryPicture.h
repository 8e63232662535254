// Who has won the last battle, on the ground that they held: its heroes as they are dressed, or two
// soldiers where no hero may fight.
#pragma once

#include "engine/Node.h"

namespace ravel {

class Game;

class VictoryPicture final : public Container {
public:
    static constexpr Vec2 SIZE{480, 236};

    explicit VictoryPicture(Game& game);
};

}  // namespace ravel
