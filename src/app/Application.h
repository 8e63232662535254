// The whole game from the logo on, with all folders made known to each other. It needs no window:
// whoever owns it calls `game.frame()` thirty times a second, feeds the stage its touches, and may
// draw it.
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
    /// With a `level`, that battle is the first screen; with a `screen`, the one of that name.
    explicit Application(Platform platform, std::string level = {}, std::string screen = {});

    Game game;
    MenuManager menus;

    /// The battle that is shown, if one is.
    GameEngine* battle() const;
};

}  // namespace ravel
