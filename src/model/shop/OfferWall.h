// Pays gems for the coins that the player has earned on an offer wall. The code that opens the wall
// owns this object, and keeps it until the game ends, since coins may arrive at any time.
#pragma once

#include "model/Game.h"
#include "services/outside/OfferWallService.h"

namespace ravel {

class OfferWall {
public:
    OfferWall(Game& game, OfferWallService& service);

    /// Uses the account in data/shop/offerWall.json. Only the first call has an effect.
    void init();
    void load() { service_.load(); }
    bool isLoaded() { return service_.isLoaded(); }
    void show();

private:
    /// Does nothing if the latest transaction is reported again.
    void pay(int coins, const std::string& transaction);

    Game& game_;
    OfferWallService& service_;
    Scope scope_;
    bool isReady_ = false;
};

}  // namespace ravel
