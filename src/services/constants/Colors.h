// The colours that letters and outlines share on every screen.
#pragma once

#include "engine/Color.h"

namespace ravel {

/// The light and the brown of our letters, and the ink that outlines everything.
inline constexpr Color FONT_COLOR1 = Color::hex(0xfff6dc);
inline constexpr Color FONT_COLOR2 = Color::hex(0x5a3a22);
inline constexpr Color INK_COLOR = Color::hex(0x2a1a12);

}  // namespace ravel
