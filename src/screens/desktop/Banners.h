// Shows short messages at the top of the screen, one after another, in front of everything else.
// They ignore touches, so they never interrupt a battle.
#pragma once

#include "ui/BannerQueue.h"

namespace ravel {

class Banners {
public:
    explicit Banners(Game& game) : game_(game) {}

    void show(News news);

private:
    Game& game_;
};

/// Adds a single banner to the stage, in the place where banners are read.
Ref<Group> addBanner(Game& game, const News& news);

}  // namespace ravel
