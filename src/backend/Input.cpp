/*
 * Translates SDL events into calls to the game. Each poll first matches SDL's text input to
 * whether the player is typing, and then empties the event queue through one switch. Fingers and
 * the mouse end up in the same function of the stage, once their positions are converted from
 * window to screen units. Between events, only the mouse position, which the wheel needs, and the
 * state of the Back key are remembered.
 */
#include "backend/Input.h"

#include <SDL.h>

#include "backend/Display.h"
#include "model/Game.h"
#include "services/constants/UnitType.h"

namespace ravel {
namespace {

using Phase = Touch::Phase;

// Stands for the mouse where a finger would pass its own id.
constexpr int MOUSE = -1;

std::optional<Key::Name> nameOf(SDL_Keycode code) {
    switch (code) {
        case SDLK_ESCAPE:
        case SDLK_AC_BACK: return Key::Name::Back;
        case SDLK_RETURN:
        case SDLK_KP_ENTER: return Key::Name::Enter;
        case SDLK_BACKSPACE: return Key::Name::Backspace;
        default: return std::nullopt;
    }
}

}  // namespace

void Input::poll() {
    // SDL sends typed text only while text input is active, which also shows the on-screen
    // keyboard on phones.
    const bool isTyping = game_.stage.isTyping();
    const bool isTextInputActive = SDL_IsTextInputActive() != 0;
    if (isTyping && !isTextInputActive) SDL_StartTextInput();
    if (!isTyping && isTextInputActive) SDL_StopTextInput();
    for (SDL_Event event; SDL_PollEvent(&event) != 0;) handle(event);
}

void Input::handle(const SDL_Event& event) {
    switch (event.type) {
        case SDL_FINGERDOWN: return handleFinger(Phase::Began, event);
        case SDL_FINGERMOTION: return handleFinger(Phase::Moved, event);
        case SDL_FINGERUP: return handleFinger(Phase::Ended, event);
        case SDL_MOUSEMOTION: return handleMouse(Phase::Moved, event.motion.x, event.motion.y);
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            if (event.button.button != SDL_BUTTON_LEFT) return;
            return handleMouse(event.type == SDL_MOUSEBUTTONDOWN ? Phase::Began : Phase::Ended,
                               event.button.x, event.button.y);
        // The wheel acts where the mouse was last seen. `preciseY` also contains fractions of a
        // step, as touchpads send them.
        case SDL_MOUSEWHEEL: return game_.stage.wheel({pointer_, event.wheel.preciseY});
        case SDL_KEYDOWN:
        case SDL_KEYUP: return handleKey(event.key);
        case SDL_TEXTINPUT:
            game_.stage.key({.name = Key::Name::Characters, .characters = event.text.text});
            return;
        case SDL_WINDOWEVENT: return handleWindow(event.window);
        case SDL_DISPLAYEVENT: return handleRotation(event.display);
        case SDL_APP_WILLENTERBACKGROUND: return game_.suspend();
        case SDL_APP_DIDENTERFOREGROUND: return game_.resume();
        // SDL also sends SDL_QUIT for SIGINT and SIGTERM.
        case SDL_QUIT:
        case SDL_APP_TERMINATING: return game_.device.quit();
        default: return;
    }
}

void Input::handleFinger(Phase phase, const SDL_Event& event) {
    const SDL_TouchFingerEvent& finger = event.tfinger;
    // Fingers on a touchpad are ignored here, since they move the mouse.
    if (SDL_GetTouchDeviceType(finger.touchId) > SDL_TOUCH_DEVICE_DIRECT) return;
    // SDL gives a finger's position as a fraction of the window: if this is 1280 units wide, 0.25
    // becomes 320.
    const Vec2 size = display_.windowSize();
    const Vec2 inWindow{finger.x * size.x, finger.y * size.y};
    game_.stage.touch(phase, static_cast<int>(finger.fingerId), display_.toScreen(inWindow));
}

void Input::handleMouse(Phase phase, int x, int y) {
    pointer_ = display_.toScreen({static_cast<float>(x), static_cast<float>(y)});
    game_.stage.touch(phase, MOUSE, pointer_);
}

void Input::handleKey(const SDL_KeyboardEvent& event) {
    const bool isDown = event.type == SDL_KEYDOWN;
    const std::optional<Key::Name> name = nameOf(event.keysym.sym);
    // A held key sends SDL_KEYDOWN repeatedly. Only Backspace may repeat, to delete several
    // characters. Keys without a name stop here too, otherwise a held F11 would switch the window
    // back and forth.
    if (event.repeat != 0 && name != Key::Name::Backspace) return;
    if (event.keysym.sym == SDLK_F11 && isDown) display_.setFullScreen(!display_.isFullScreen());
    // If Esc is released but wasn't pressed here, it was meant for another program's window, which
    // it has just closed.
    if (name == Key::Name::Back) {
        // This needs the old value of `isBackDown_`, so it comes before the assignment. After a
        // press, the first release is passed on, but a second one finds false and is dropped.
        const bool isStrayRelease = !isDown && !isBackDown_;
        isBackDown_ = isDown;
        if (isStrayRelease) return;
    }
    if (name) game_.stage.key({*name, isDown});
}

void Input::handleRotation(const SDL_DisplayEvent& event) {
    if (event.event != SDL_DISPLAYEVENT_ORIENTATION) return;
    const bool isRight = event.data1 == SDL_ORIENTATION_LANDSCAPE;
    const bool isLeft = event.data1 == SDL_ORIENTATION_LANDSCAPE_FLIPPED;
    // Portrait, which a phone may pass through while it is turned, isn't reported.
    if (!isRight && !isLeft) return;
    game_.log.runSafely("service", [this, isRight] {
        game_.device.turned.emit(isRight ? Landscape::Right : Landscape::Left);
    });
}

void Input::handleWindow(const SDL_WindowEvent& event) {
    switch (event.event) {
        case SDL_WINDOWEVENT_SIZE_CHANGED:
            // Measure first, so that `geometry()` already describes the new size.
            display_.measure();
            return game_.resize(display_.geometry());
        case SDL_WINDOWEVENT_EXPOSED: return display_.requestRedraw();
        case SDL_WINDOWEVENT_MINIMIZED:
        case SDL_WINDOWEVENT_FOCUS_LOST: display_.isIdle = true; return game_.suspend();
        case SDL_WINDOWEVENT_FOCUS_GAINED: display_.isIdle = false; return game_.resume();
        // SDL doesn't send SDL_QUIT after this, since the renderer also has a hidden window.
        case SDL_WINDOWEVENT_CLOSE: return game_.device.quit();
        default: return;
    }
}

}  // namespace ravel
