// Keyboard and mouse wheel events.
#pragma once

#include <string>

#include "engine/Geometry.h"

namespace ravel {

struct Key {
    /// `Back` is the back key of a phone, or Esc.
    enum class Name { Back, Enter, Backspace, Characters };

    Name name = Name::Back;
    /// While Backspace is held, it is sent repeatedly, always as down. Other keys are sent once.
    /// `Characters` has no event for the release.
    bool isDown = true;
    std::string characters{};  ///< UTF-8
};

struct Wheel {
    Vec2 point;         ///< position of the pointer on the screen
    float notches = 0;  ///< positive if turned away from the player
};

}  // namespace ravel
