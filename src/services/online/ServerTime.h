// Asks a page on the web for the time, whatever the device's clock says.
#pragma once

#include <string>

#include "services/outside/Answer.h"
#include "services/state/Calendar.h"

namespace ravel {

class Network;

struct ServerTime {
    /// The page's own words; "0" if it can't be read.
    static void getText(Network& network, Scope& scope, const std::string& page,
                        Answer<const std::string&> onAnswer);
    /// The moment at which the player's clocks show what those of Greenwich show now; 0 if the page
    /// tells no time.
    static void get(Network& network, Scope& scope, const std::string& page,
                    Answer<Seconds> onAnswer);
};

}  // namespace ravel
