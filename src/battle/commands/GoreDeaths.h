// Comical deaths. Each function removes the unit, dead or alive, without a corpse and pays its
// coins; the effects remove themselves.
#pragma once

#include <optional>

#include "engine/Geometry.h"

namespace ravel {

class GameUnit;

struct HeadOff {
    std::optional<Vec2> point{};  ///< where the head comes to rest; if empty, a random place nearby
    bool isLong = false;          ///< the head bounces and rolls
    bool isBang = false;          ///< the head bursts at once
    int direction = 1;            ///< of the burst: 1 is right, -1 left
    bool isPaid = false;          ///< if true, the unit's coins aren't paid here
};
/// The unit's head flies off. Sends HEAD_OFF.
void bangManHead(GameUnit& man, const HeadOff& how = {});

/// The unit's parts fly away from the point `blast`.
void bangManParts(GameUnit& man, Vec2 blast, bool isPaid = false);

}  // namespace ravel
