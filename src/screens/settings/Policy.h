// Asks the player for his consent. He can't close the window without giving it.
#pragma once

#include "ui/Window.h"

namespace ravel {

class Policy final : public Window {
public:
    /// `onAccept` is called once, before the window closes.
    Policy(Game& game, Callback onAccept);

private:
    void addLink(float y);
};

}  // namespace ravel
