// Finds out whether the internet can be reached. The game owns this object. Answers come in a later
// frame; their errors are caught, and none comes after the caller's scope has ended.
#pragma once

#include "services/outside/Answer.h"

namespace ravel {

class Debuger;
class Network;
struct Settings;

class CloudManager {
public:
    static constexpr Duration CHECK_TIME = ms(10'000);

    CloudManager(Network& network, Debuger& debuger, const Settings& settings)
        : network_(network), debuger_(debuger), settings_(settings) {}

    /// Answers within a second in any case, since the first screen waits for it.
    void checkIsNetworkOn(Scope& scope, Answer<bool> onAnswer);
    /// Checks now, and again after every CHECK_TIME until the internet can be reached. Then it
    /// calls `onReachable` once. After each failed check it calls `onUnreachable`.
    void checkInternet(Scope& scope, const Callback& onReachable,
                       const Callback& onUnreachable = {});

private:
    Network& network_;
    Debuger& debuger_;
    const Settings& settings_;
};

}  // namespace ravel
