// Films between a battle and the map, and the offer to be rid of them for good. This game shows
// none: nothing sets the flag `isShowAds`.
#pragma once

#include <string>

namespace ravel {

class Game;

struct Interstitials {
    int returns = 0;  ///< to the map with such a film, in this run
};

struct NoAdsOffer {
    std::string item;  ///< the product without ads that is sold to this player
    int gems = 0;      ///< what comes with it
};
NoAdsOffer noAdsOffer(const Game& game);

/// Decides whether the offer comes now that the player is back on the map after such a film: by
/// chance or, for some players, on every third return that was asked about.
bool drawNoAdsOffer(Game& game);

/// The gems, once it is paid for.
void giveNoAdsBonus(Game& game, const NoAdsOffer& offer);

}  // namespace ravel
