// The whole game from the logo on, with all folders made known to each other. It needs no window:
// its owner calls `game.frame()` thirty times a second, feeds the stage its touches, and may draw
// it.
#pragma once

#include "app/MenuManager.h"
#include "app/Starter.h"
#include "screens/desktop/DesktopServices.h"

namespace ravel {

class GameEngine;

class Application {
    // These outlive the game.
    DesktopServices desktop_;
    Shortcut shortcut_;

public:
    /// `addMore` may make further screens known before the first one is looked for.
    explicit Application(Platform platform, Shortcut shortcut = {},
                         void (*addMore)(Game&) = nullptr);

    Game game;
    MenuManager menus;

    /// The battle that is shown, if one is.
    GameEngine* battle() const;
};

}  // namespace ravel
