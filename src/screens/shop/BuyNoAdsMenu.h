// Offers to remove the ads between screens, sometimes with gems on top.
#pragma once

#include "model/shop/NoAdsOffer.h"
#include "ui/Window.h"

namespace ravel {

class BuyNoAdsMenu final : public Window {
public:
    explicit BuyNoAdsMenu(Game& game);

private:
    void addBonus();
    void doBuy();

    const NoAdsOffer offer_;
};

/// For a map that opens after an ad: waits until the player is free, then may open the window.
Task offerNoAds(Game& game);

}  // namespace ravel
