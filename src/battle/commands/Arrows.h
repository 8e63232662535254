// Arrows, from a bow or from a tower. They hit whoever is there when they come down, and stick in
// the ground if nobody is.
#pragma once

#include <functional>
#include <optional>
#include <string_view>

#include "engine/Node.h"

namespace ravel {

class GameUnit;

struct ArrowHit {
    std::optional<double> damage{};           ///< none: the shooter's, rolled as it hits
    std::function<void(GameUnit&)> effect{};  ///< on whom it hits, before the damage
};

/// At where the target will be when it gets there. An axe spins, an arrow flies nose first.
void shootArrow(GameUnit& man, const GameUnit& target, std::string_view skin, ArrowHit hit,
                bool isAxe = false);
/// The end of such a flight, for skills that fly the arrow themselves: it hits the nearest enemy,
/// or sticks in the ground.
void landArrow(GameUnit& man, const Ref<Node>& arrow, const ArrowHit& hit);

}  // namespace ravel
