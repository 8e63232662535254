// The button of the offer wall. Its icon drops into place as soon as the wall has loaded.
#pragma once

#include "engine/Scoped.h"
#include "model/shop/OfferWall.h"

namespace ravel {

class OfferWallButton final : public Scoped<> {
public:
    /// `wall` must outlive the button.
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
