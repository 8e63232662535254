// Asks the player to share the game, and gives a reward when the player returns from sharing. There
// is no reward if this window was closed before.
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
