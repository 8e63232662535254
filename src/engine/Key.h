// A key that goes down or comes up, or characters that were typed; and a turn of the mouse wheel.
#pragma once

#include <string>

#include "engine/Geometry.h"

namespace ravel {

struct Key {
    /// Back is a phone's back key, and Esc.
    enum class Name { Back, Enter, Backspace, Characters };

    Name name = Name::Back;
    /// Backspace comes down again and again while it is held, other keys once. Characters never
    /// come up.
    bool isDown = true;
    std::string characters{};  ///< UTF-8
};

struct Wheel {
    Vec2 point;         ///< of the pointer, on the screen
    float notches = 0;  ///< positive away from the player
};

}  // namespace ravel
