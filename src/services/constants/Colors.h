// The colours that all screens share.
#pragma once

#include "engine/Color.h"

namespace ravel {

/// The light and the brown text colour, and the colour of all outlines.
inline constexpr Color FONT_COLOR1 = Color::hex(0xfff6dc);
inline constexpr Color FONT_COLOR2 = Color::hex(0x5a3a22);
inline constexpr Color INK_COLOR = Color::hex(0x2a1a12);

/// The colour that the counter of lives flashes in when a life is lost.
inline constexpr Color LOSS_COLOR = Color::hex(0xff5040);

}  // namespace ravel
