// Reads the time from a web page, so that it doesn't depend on the device's clock.
#pragma once

#include <string>

#include "services/outside/Answer.h"
#include "services/state/Calendar.h"

namespace ravel {

class Network;

struct ServerTime {
    /// The text of the page; "0" if it can't be read.
    static void getText(Network& network, Scope& scope, const std::string& page,
                        Answer<const std::string&> onAnswer);
    /// Reads UTC as if it were local time: the result is the moment at which the player's clock
    /// shows what UTC shows now. It is 0 if the page contains no time.
    static void get(Network& network, Scope& scope, const std::string& page,
                    Answer<Seconds> onAnswer);
};

}  // namespace ravel
