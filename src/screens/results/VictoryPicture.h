// Who has won the last battle cheers on the ground that they held: its heroes as they are dressed,
// and two soldiers if there aren't at least two of those.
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
