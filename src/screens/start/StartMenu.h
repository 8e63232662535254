// A title screen with three saved games to choose from. The start goes past it, into the first of
// them; `--screen MENU_START` shows it.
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
