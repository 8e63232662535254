// The windows that lie over a battle: pause, victory and defeat.
#pragma once

#include "ui/Window.h"

namespace ravel {

class PauseMenu final : public Window {
public:
    /// Holds `pause` until the player goes on.
    PauseMenu(Game& game, Token pause);
};

class WinMenu final : public Window {
public:
    WinMenu(Game& game, int stars);
};

class LoseMenu final : public Window {
public:
    explicit LoseMenu(Game& game);
};

}  // namespace ravel
