/*
 * Probes the host from the settings and reduces the result to yes or no. The repeated check is
 * built on that single check and schedules itself again after each failure.
 */
#include "services/online/CloudManager.h"

#include "engine/Network.h"
#include "services/Debuger.h"
#include "services/state/Settings.h"

namespace ravel {
namespace {

constexpr int PROBE_PORT = 80;
constexpr int PROBE_MS = 900;
// Leaves the probe 100 ms beyond its own limit of 900 ms; if it has answered by then, the late
// `false` is ignored.
constexpr Duration ANSWER_LIMIT = ms(1000);

}  // namespace

void CloudManager::checkIsNetworkOn(Scope& scope, Answer<bool> onAnswer) {
    const Answer<bool> answer = answerWithin(scope, std::move(onAnswer));
    const Handle probe = network_.probe(scope, settings_.probeHost, PROBE_PORT, PROBE_MS, answer);
    // Answers in time even if the network exceeds its own time limit.
    scope.after(ANSWER_LIMIT, [probe, answer] {
        probe.cancel();
        answer(false);
    });
}

void CloudManager::checkInternet(Scope& scope, const Callback& onReachable,
                                 const Callback& onUnreachable) {
    checkIsNetworkOn(scope, [=, this, &scope](bool isReachable) {
        if (isReachable) return onReachable();
        debuger_.showText("INTERNET CHECK", Debuger::Ink::Green);
        // Scheduled before `onUnreachable` is called, so an error in that callback can't end the
        // checks.
        scope.after(CHECK_TIME,
                    [=, this, &scope] { checkInternet(scope, onReachable, onUnreachable); });
        if (onUnreachable) onUnreachable();
    });
}

}  // namespace ravel
