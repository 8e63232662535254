// Interruptions are events that can disturb a player's task, such as a phone call or a kill of the
// game. Their names are used on the command line to repeat a run.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/Geometry.h"

namespace ravel::interrupter {

class Walk;

struct Interruption {
    /// What an interruption may cost the player. Any other loss is a fault.
    enum class Cost {
        Nothing,      ///< the flow must succeed at the first try, as without an interruption
        Retry,        ///< the flow may fail once, but must succeed when the player repeats it
        RetryAndFee,  ///< like `Retry`, but the player also pays again to enter the battle
        WholeFlow,    ///< the flow may stay unfinished, but nothing that was paid for may be lost
    };
    enum class At {
        EachTouch,
        EachTap,
        EachButton,
        TouchInBattle,
        /// When the player has just paid or received something.
        EachTransaction,
        /// At the first touch of the flow, before the player requests an ad or a purchase.
        FirstTouch,
        /// The first time, an ad or the store doesn't answer, so the player repeats the flow. The
        /// answer comes at one of the touches of this second attempt.
        SecondAttempt,
    };

    std::string name;
    At at = At::EachTouch;
    Cost cost = Cost::Nothing;
    /// Called before and after the interrupted touch, with its position. For `EachTransaction`,
    /// only `after` is called. For `SecondAttempt`, only `before` is called, between the two
    /// attempts.
    std::function<void(Walk&, Vec2)> before{}, after{};
    /// If true, the interruption itself may buy the same thing several times.
    bool isRepeating = false;

    static const std::vector<Interruption>& all();
    /// Throws std::invalid_argument if there is no interruption of that name.
    static const Interruption& find(const std::string& name);
};

}  // namespace ravel::interrupter
