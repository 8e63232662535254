// Coins that the player has earned at an offer wall become gems here. The code that opens a way
// there owns it, and keeps it for as long as the game runs: coins may come at any time.
#pragma once

#include "model/Game.h"
#include "services/outside/OfferWallService.h"

namespace ravel {

class OfferWall {
public:
    OfferWall(Game& game, OfferWallService& service);

    /// With the account in data/shop/offerWall.json. Only the first call counts.
    void init();
    void load() { service_.load(); }
    bool isLoaded() { return service_.isLoaded(); }
    void show();

private:
    /// A transaction that comes twice is paid once.
    void pay(int coins, const std::string& transaction);

    Game& game_;
    OfferWallService& service_;
    Scope scope_;
    bool isReady_ = false;
};

}  // namespace ravel
