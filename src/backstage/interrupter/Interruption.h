// Events that can disturb a flow. Their names are used on the command line to repeat a run.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/Geometry.h"

namespace ravel::interrupter {

class Walk;

struct Interruption {
    /// What the player may lose by the interruption. Any other loss is a fault.
    enum class Cost {
        Nothing,      ///< the flow must succeed at the first try, with the same transactions
        Retry,        ///< the flow may fail once, but must succeed when the player repeats it
        RetryAndFee,  ///< the same, but the player pays again for the battle that he has left
        WholeFlow,    ///< the flow may fail for good, but nothing that was paid for may be lost
    };
    enum class At {
        EachTouch,
        EachTap,
        EachButton,
        TouchInBattle,
        /// As soon as the player has paid or won something.
        EachTransaction,
        /// At the first touch, so before any service is asked.
        FirstTouch,
        /// The player gets no answer and repeats the flow. The answer comes at one of the second
        /// flow's touches.
        SecondAttempt,
    };

    std::string name;
    At at = At::EachTouch;
    Cost cost = Cost::Nothing;
    /// Called before and after the interrupted touch. For `SecondAttempt`, `before` is called
    /// between the two attempts.
    std::function<void(Walk&, Vec2)> before{}, after{};
    /// The player may buy the same thing several times.
    bool isRepeating = false;

    static const std::vector<Interruption>& all();
    /// Throws std::invalid_argument if there is no interruption of that name.
    static const Interruption& find(const std::string& name);
};

}  // namespace ravel::interrupter
