// An outside service where the player earns coins by using offers of other companies. This base
// class has no offers.
#pragma once

#include <string>

#include "engine/Signal.h"

namespace ravel {

class OfferWallService {
public:
    virtual ~OfferWallService() = default;

    struct Account {
        int appId = 0;
        std::string securityToken{};
    };
    virtual void init(const Account&) {}
    /// Tells the service whether it may use the player's data.
    virtual void setConsent(bool /*isGiven*/) {}

    /// Loads the offers. `loaded` is sent when they can be shown.
    virtual void load() {}
    virtual bool isLoaded() { return false; }
    virtual void show() {}
    /// Asks for the coins that were earned since the last call. `earned` is sent with the answer.
    virtual void collect() {}

    Signal<> loaded, closed;
    /// The number of coins, and the id of the transaction, which may be empty.
    Signal<int, std::string> earned;
    Signal<std::string> failed;
};

}  // namespace ravel
