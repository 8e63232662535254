// The offer to be rid of films between the screens, sometimes with gems on top.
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

/// May open it after a film that came before the map.
Task offerNoAds(Game& game);

}  // namespace ravel
