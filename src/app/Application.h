// The complete game, beginning with the logo; here the parts of all folders are registered. It
// works without a window: the owner calls `game.frame()` thirty times a second, passes touches to
// the stage, and can draw it.
#pragma once

#include "app/MenuManager.h"
#include "app/Starter.h"
#include "screens/desktop/DesktopServices.h"

namespace ravel {

class GameEngine;

class Application {
    // Declared before the game, since the game uses them until it is destroyed.
    DesktopServices desktop_;
    Shortcut shortcut_;

public:
    /// `addMore` can register more screens before the first screen is opened.
    explicit Application(Platform platform, Shortcut shortcut = {},
                         void (*addMore)(Game&) = nullptr);

    Game game;
    MenuManager menus;

    /// The battle on the screen; null if there is none.
    GameEngine* battle() const;
};

}  // namespace ravel
