// The machine that the game runs on: what it says about itself, what happens to it, and what can be
// asked of its window. This class itself is a machine without a window, which only remembers what
// it was asked. Its news is sent by the `Game`, on the game thread.
#pragma once

#include <string>

#include "engine/Signal.h"

namespace ravel {

struct DeviceFacts {
    std::string platformName = "Linux";
    std::string platformVersion{};
    std::string environment = "device";  ///< or "simulator"
    std::string language = "en";         ///< ISO 639, in small letters
    std::string country{};               ///< ISO 3166, in capitals; empty if unknown
    std::string id{};                    ///< of this installation; empty if there is none
    bool isWin = true;  ///< a desktop: the game has window buttons and a full screen
    bool isAndroid = false;
    bool isSimulator = false;  ///< a phone's, on its developer's desk
    bool isTablet = true;      ///< anything larger than a phone
};

/// Which way a phone is held: its right or its left side is up.
enum class Landscape { Right, Left };

class Device {
public:
    virtual ~Device() = default;

    DeviceFacts facts;

    /// The window has another size; `game.screen` is already the new one. See ui/Edges.h.
    Signal<> resized;
    /// The player has flipped it over.
    Signal<Landscape> turned;
    /// The player has turned away from the game, and back to it. They come by turns.
    Signal<> suspended;
    Signal<> resumed;
    /// The last thing that a game hears.
    Signal<> exiting;

    virtual bool isFullScreen() const { return isFullScreen_; }
    virtual void setFullScreen(bool isFull) { isFullScreen_ = isFull; }
    /// Whether the display is kept from dimming while the player touches nothing.
    virtual void keepAwake(bool /*isAwake*/) {}

    /// Hands an address to the program that the system has for it; false if there is none. The game
    /// goes through its Phone, which checks the address.
    virtual bool openURL(const std::string& /*url*/) { return true; }
    /// Onto the clipboard.
    virtual void copyText(const std::string& /*text*/) {}

    /// Ends the program after this frame.
    void quit() { isQuitting_ = true; }
    bool isQuitting() const { return isQuitting_; }

private:
    bool isFullScreen_ = false;
    bool isQuitting_ = false;
};

}  // namespace ravel
