// Tells the game what has happened to its window: touches, mouse, wheel and keys, a new size, the
// loss of the focus, a request to quit.
#pragma once

#include "engine/Touch.h"

union SDL_Event;
struct SDL_DisplayEvent;
struct SDL_KeyboardEvent;
struct SDL_WindowEvent;

namespace ravel {

class Display;
class Game;

class Input {
public:
    Input(Display& display, Game& game) : display_(display), game_(game) {}

    /// Handles all events since the last call.
    void poll();

private:
    void handle(const SDL_Event& event);
    void handleFinger(Touch::Phase phase, const SDL_Event& event);
    void handleMouse(Touch::Phase phase, int x, int y);
    void handleKey(const SDL_KeyboardEvent& event);
    void handleRotation(const SDL_DisplayEvent& event);
    void handleWindow(const SDL_WindowEvent& event);

    Display& display_;
    Game& game_;
    Vec2 pointer_;
    bool isBackDown_ = false;
};

}  // namespace ravel
