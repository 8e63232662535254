// Short news that slides in at the top of the screen, one after the other, above whatever is shown.
// It takes no touch, so it never gets in the way of a battle.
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

/// One banner, on the stage and where it is read.
Ref<Group> addBanner(Game& game, const News& news);

}  // namespace ravel
