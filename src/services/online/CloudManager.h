// Whether the internet can be reached. The game owns it. Answers come in a later frame, through the
// "service" door, and not after the caller's scope has ended.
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

    /// Answers within a second, whatever the network does: the first screen waits for it.
    void checkIsNetworkOn(Scope& scope, Answer<bool> onAnswer);
    /// Asks now and after every CHECK_TIME, until it can call `onReachable`, once. Every no is told
    /// to `onUnreachable`.
    void checkInternet(Scope& scope, const Callback& onReachable,
                       const Callback& onUnreachable = {});

private:
    Network& network_;
    Debuger& debuger_;
    const Settings& settings_;
};

}  // namespace ravel
