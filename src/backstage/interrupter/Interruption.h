// What can come in between. Each has a name, by which a run is repeated.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/Geometry.h"

namespace ravel::interrupter {

class Walk;

struct Interruption {
    /// What it may take from the player. All else that is missing afterwards is a fault.
    enum class Cost {
        Nothing,      ///< the flow must come to its end at the first try, with the same deeds
        Retry,        ///< the flow may fail once, and must succeed when it is begun again
        RetryAndFee,  ///< the same, and the player pays again for the battle that he has left
        WholeFlow,    ///< the flow may fail for good; but nothing may be lost or paid for nothing
    };
    enum class At {
        EachTouch,
        EachTap,
        EachButton,
        TouchInBattle,
        /// As soon as something was paid for or won.
        EachTransaction,
        /// Before anybody outside the game is asked.
        FirstTouch,
        /// Nobody has answered him, so he does it a second time. The answer comes at one of those
        /// touches.
        SecondAttempt,
    };

    std::string name;
    At at = At::EachTouch;
    Cost cost = Cost::Nothing;
    /// Around the touch at that place; for a second time, between the two.
    std::function<void(Walk&, Vec2)> before{}, after{};
    /// What he pays for he may buy several times.
    bool isRepeating = false;

    static const std::vector<Interruption>& all();
    /// Throws std::invalid_argument if there is none of that name.
    static const Interruption& find(const std::string& name);
};

}  // namespace ravel::interrupter
