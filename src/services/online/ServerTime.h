// Reads the time from a web page, so that it doesn't depend on the device's clock.
#pragma once

#include <string>

#include "services/outside/Answer.h"
#include "services/state/Calendar.h"

namespace ravel {

class Network;

struct ServerTime {
    /// Answers with the text of the page, or with "0" if the page can't be read.
    static void getText(Network& network, Scope& scope, const std::string& page,
                        Answer<const std::string&> onAnswer);
    /// Answers with the time that the page contains, or with 0 if it contains none. The answer is
    /// off by the device's time zone, because the UTC date is read as if it were a local date.
    static void get(Network& network, Scope& scope, const std::string& page,
                    Answer<Seconds> onAnswer);
};

}  // namespace ravel
