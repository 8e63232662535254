// The whole game from the logo on, with all folders made known to each other. It needs no window:
// whoever owns it calls `game.frame()` thirty times a second, feeds the stage its touches, and may
// draw it.
#pragma once

#include "app/MenuManager.h"
#include "screens/desktop/DesktopServices.h"

namespace ravel {

class Application {
    DesktopServices desktop_;  // outlives the game

public:
    /// With a `level`, that battle is the first screen; else the `screen` of that name, or the map.
    explicit Application(Platform platform, const std::string& level = {}, std::string screen = {});

    Game game;
    MenuManager menus;

    /// The battle that is shown, if one is.
    GameEngine* battle() const;

private:
    std::string firstScreen_;
};

}  // namespace ravel
