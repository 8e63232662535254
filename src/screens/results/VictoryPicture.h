// The winners of the last battle cheer on its field: the heroes in their equipment, and two
// soldiers if there are fewer than two heroes.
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
