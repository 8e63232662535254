// The callback with which an outside service answers. It is called at most once, perhaps before the
// question has returned, and never after the caller's scope has ended. Errors in it are caught and
// logged.
#pragma once

#include <utility>

#include "engine/Log.h"
#include "engine/Scope.h"

namespace ravel {

template <class... Args>
using Answer = std::function<void(Args...)>;

/// Wraps `onAnswer` for a provider, which may call it late or twice. `onAnswer` may be empty.
template <class... Args>
Answer<Args...> answerWithin(Scope& scope, Answer<Args...> onAnswer) {
    Log& log = scope.clockOf(frames(1)).log();
    auto unanswered = std::make_shared<Answer<Args...>>(std::move(onAnswer));
    return scope.whileActive([&log, unanswered](Args... result) {
        const Answer<Args...> answer = std::exchange(*unanswered, nullptr);
        if (!answer) return;
        log.runSafely("service", [&] { answer(result...); });
    });
}

}  // namespace ravel
