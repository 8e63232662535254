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

/// A film before the map, where the game shows such films. Ends when it is over, or at once if
/// there is none.
Task showInterstitial(Game& game, Scope& scope);
/// What may come after it.
void offerNoAds(Game& game);

}  // namespace ravel
