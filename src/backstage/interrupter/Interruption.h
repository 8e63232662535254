// What can come in between. Each has a name, by which a run is repeated.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/Geometry.h"

namespace ravel {

class Walk;

struct Interruption {
    enum class Then {
        GoOn,        ///< the flow goes on as if nothing had happened
        BeginAgain,  ///< the player may stand elsewhere, but can do the same from the beginning
        Leave,       ///< he may not even be able to
    };
    enum class At { EachTouch, EachTap, EachButton, FirstTouch, Battle };

    std::string name;
    At at = At::EachTouch;
    Then then = Then::GoOn;
    /// Around the touch at that place.
    std::function<void(Walk&, Vec2)> before{}, after{};

    static const std::vector<Interruption>& all();
    /// Throws std::invalid_argument if there is none of that name.
    static const Interruption& find(const std::string& name);
};

}  // namespace ravel
