// Arrows and axes that units shoot. They hit an enemy where they land, even if it isn't the target;
// if none is there, they stick in the ground.
#pragma once

#include <functional>
#include <optional>
#include <string_view>

#include "engine/Node.h"

namespace ravel {

class GameUnit;

struct ArrowHit {
    std::optional<double> damage{};  ///< if empty, the shooter's random damage when the arrow hits
    std::function<void(GameUnit&)> effect{};  ///< applied to the hit unit before the damage
};

/// Shoots at the place where the target will be when the arrow arrives. Axes spin; arrows point
/// forwards.
void shootArrow(GameUnit& man, const GameUnit& target, std::string_view skin, ArrowHit hit,
                bool isAxe = false);
/// Ends an arrow's flight: it hits an enemy there or sticks in the ground. For skills that move the
/// arrow themselves.
void landArrow(GameUnit& man, const Ref<Node>& arrow, const ArrowHit& hit);

}  // namespace ravel
