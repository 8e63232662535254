// Asks the player to tell others about the game, and pays for it when he comes back from there. If
// he closes the window before he leaves, there is nothing to pay for.
#pragma once

#include "ui/Window.h"

namespace ravel {

class ShareMenu final : public Window {
public:
    explicit ShareMenu(Game& game);

private:
    void showFireWorks();
    void eventShare();
    void giveSome();

    bool hasShared_ = false;
};

}  // namespace ravel
