// Asks for the player's consent. There is no way out but to give it.
#pragma once

#include "ui/Window.h"

namespace ravel {

class Policy final : public Window {
public:
    /// `onAccept` is called once, before the window leaves.
    Policy(Game& game, Callback onAccept);

private:
    void addLink(float y);
};

}  // namespace ravel
