// Gems that the player has found on the map: `map.addAt<GemUp>(place, game, 1)`. The sign grows,
// grants the gems, rises and removes itself. If it is removed or the game is closed before that,
// the gems are granted at this moment.
#pragma once

#include "engine/Scoped.h"
#include "model/Game.h"

namespace ravel {

class GemUp final : public Scoped<> {
public:
    GemUp(Game& game, int count);

private:
    Task rise(Ref<Node> sign);
    void grant();
    void onRemove() override;

    Game& game_;
    int owed_;
};

}  // namespace ravel
