// Shows banners at the top of the screen, one after another, in front of all screens, windows and
// curtains. Accessed as `game.shared<BannerQueue>()`.
#pragma once

#include <deque>

#include "model/Game.h"

namespace ravel {

/// The content of a banner. The title is optional.
struct News {
    std::string icon;
    std::string title{};
    std::string text;
};
/// Creates a banner in the common style.
Ref<Group> makeBanner(Game& game, const News& news);
/// Position of the banners: below the counters of map and battle, and below the titles of windows.
inline constexpr Vec2 BANNER_PLACE{GW / 2, 150};
inline constexpr float BANNER_HIDDEN_Y = -60;

class BannerQueue {
public:
    /// Adds a banner to the stage. The banner must remove itself after some time.
    using Maker = std::function<Ref<Node>()>;

    /// Calls `make` as soon as all earlier banners are gone.
    void add(Game& game, Maker make);

private:
    Task showAll(Game& game);

    std::deque<Maker> waiting_;  // the first one is on the screen
};

}  // namespace ravel
