// Offers to remove the ads between screens, sometimes together with gems.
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

/// Called when the map opens after an ad. Waits until the player is free, then opens the window,
/// but not every time.
Task offerNoAds(Game& game);

}  // namespace ravel
