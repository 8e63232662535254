// The top of the screen has room for one banner. This shows them one after the other, above
// whatever screen, window or curtain is there or comes meanwhile. Found as
// `game.shared<BannerQueue>()`.
#pragma once

#include <deque>

#include "model/Game.h"

namespace ravel {

/// What a banner says: a picture, a headline if there is one, and a few words.
struct News {
    std::string icon;
    std::string title{};
    std::string text;
};
/// All look the same.
Ref<Group> makeBanner(Game& game, const News& news);
/// Where they are read: below the counters of map and battle, and the titles of windows.
inline constexpr Vec2 BANNER_PLACE{GW / 2, 150};
inline constexpr float BANNER_HIDDEN_Y = -60;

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
