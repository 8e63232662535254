// An outside service where the player earns coins with other people's offers. This class itself has
// none.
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
    /// Whether the player's data may be used there.
    virtual void setConsent(bool /*isGiven*/) {}

    /// Fetches a wall, and sends `loaded` when it can be shown.
    virtual void load() {}
    virtual bool isLoaded() { return false; }
    virtual void show() {}
    /// Asks for the coins since the last time; `earned` answers.
    virtual void collect() {}

    Signal<> loaded, closed;
    /// How many, and in which transaction, which may be empty.
    Signal<int, std::string> earned;
    Signal<std::string> failed;
};

}  // namespace ravel
