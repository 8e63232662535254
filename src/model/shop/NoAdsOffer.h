// Ads between a battle and the map, and the offer to remove them for good. The game shows no such
// ads, since nothing sets the flag `isShowAds`.
#pragma once

#include <string>

namespace ravel {

class Game;

struct Interstitials {
    int returns = 0;  ///< returns to the map after such an ad, since the program has started
};

struct NoAdsOffer {
    std::string item;  ///< the product that removes ads for this player
    int gems = 0;      ///< the gems that come with it
};
NoAdsOffer noAdsOffer(const Game& game);

/// Decides whether the offer appears when the player returns to the map after such an ad. It
/// appears at random or, for some players, at every third return.
bool drawNoAdsOffer(Game& game);

/// Grants the gems after the payment.
void giveNoAdsBonus(Game& game, const NoAdsOffer& offer);

}  // namespace ravel
