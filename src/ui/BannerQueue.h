// The top of the screen has room for one banner. This shows them one after the other, above
// whatever screen, window or curtain comes meanwhile. Found as `game.shared<BannerQueue>()`.
#pragma once

#include <deque>

#include "model/Game.h"

namespace ravel {

class BannerQueue {
public:
    /// Puts a banner on the stage, which removes itself when it has been read.
    using Maker = std::function<Ref<Node>()>;

    /// Calls `make` when all earlier banners have gone, perhaps at once.
    void add(Game& game, Maker make);

private:
    Task showAll(Game& game);

    std::deque<Maker> waiting_;  // the first is on the screen
};

}  // namespace ravel
