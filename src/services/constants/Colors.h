// The colours that are shared by all screens.
#pragma once

#include "engine/Color.h"

namespace ravel {

/// The light and the brown of our letters, and the ink that outlines everything.
inline constexpr Color FONT_COLOR1 = Color::hex(0xfff6dc);
inline constexpr Color FONT_COLOR2 = Color::hex(0x5a3a22);
inline constexpr Color INK_COLOR = Color::hex(0x2a1a12);

/// What a battle has cost: a heart.
inline constexpr Color LOSS_COLOR = Color::hex(0xff5040);

}  // namespace ravel
