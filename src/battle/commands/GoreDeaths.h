// Silly ends for units that a blow has finished. Each takes the unit off the field, with its coins
// but without a corpse, and leaves a show behind that clears up after itself.
#pragma once

#include <optional>

#include "engine/Geometry.h"

namespace ravel {

class GameUnit;

struct HeadOff {
    std::optional<Vec2> point{};  ///< where the head comes to rest; none: nearby
    bool isLong = false;          ///< it bounces and rolls
    bool isBang = false;          ///< it bursts at once
    int direction = 1;            ///< of the burst: 1 is right
    bool isPaid = false;          ///< its coins have been given already
};
/// Its head comes off like a cork. Sends HEAD_OFF.
void bangManHead(GameUnit& man, const HeadOff& how = {});

/// It flies apart, away from that point.
void bangManParts(GameUnit& man, Vec2 blast, bool isPaid = false);

}  // namespace ravel
