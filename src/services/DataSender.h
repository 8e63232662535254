// What the game tells about its use. The game owns it, and nothing in the game depends on whether
// anybody listens.
#pragma once

#include "services/Observer.h"

namespace ravel {

class DataSender {
public:
    void send(std::string_view event, const Facts& fields = {}) { sent.emit(event, fields); }
    /// Tells where gems came from; ADD_GEM is what gives them.
    void addGems(int amount, std::string itemType, std::string itemId) {
        send(
            "GEMS_IN_DATA",
            {{"amount", amount}, {"itemType", std::move(itemType)}, {"itemId", std::move(itemId)}});
    }

    Signal<std::string_view, const Facts&> sent;
};

}  // namespace ravel
