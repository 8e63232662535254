// The way to the offer wall: an icon that drops into its place as soon as there is a wall to show.
#pragma once

#include "engine/Scoped.h"
#include "model/shop/OfferWall.h"

namespace ravel {

class OfferWallButton final : public Scoped<> {
public:
    /// The wall must outlive it.
    OfferWallButton(Game& game, OfferWall& wall);

private:
    void showIcon();
    void open();

    Game& game_;
    OfferWall& wall_;
    Ref<Group> icon_;
    bool isAsking_ = false;
};

}  // namespace ravel
