// A title screen where the player can choose one of three saved games. The game normally skips it
// and loads the first one; `--screen MENU_START` shows it.
#pragma once

#include "ui/Screen.h"

namespace ravel {

class StartMenu final : public Screen {
public:
    StartMenu(Game& game, Group& parent);

private:
    void addWindowButtons();
    void setFullScreen(bool isFull);
    void showWindowMode();
    void play();

    Ref<Node> toFullScreen_, toWindow_;
};

}  // namespace ravel
