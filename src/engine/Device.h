// The machine that the game runs on: facts about it, its events, and the functions of its window.
// This base class is for machines without a window; it only stores the values that it is given. The
// `Game` sends the events, except `turned`, on the game thread.
#pragma once

#include <string>

#include "engine/Signal.h"

namespace ravel {

struct DeviceFacts {
    std::string platformName = "Linux";
    std::string platformVersion{};
    std::string environment = "device";  ///< or "simulator"
    std::string language = "en";         ///< ISO 639, in lower case
    std::string country{};               ///< ISO 3166, in upper case; empty if unknown
    std::string id{};                    ///< of this installation; empty if unknown
    bool isWin = true;  ///< a desktop: there are window buttons and a full-screen mode
    bool isAndroid = false;
    bool isSimulator = false;  ///< a phone simulator on a developer's machine
    bool isTablet = true;      ///< anything larger than a phone
};

/// Which side of the phone is up.
enum class Landscape { Right, Left };

class Device {
public:
    virtual ~Device() = default;

    DeviceFacts facts;

    /// The window's size has changed. `game.screen` is updated before this is sent. See ui/Edges.h.
    Signal<> resized;
    /// The player has turned the phone upside down.
    Signal<Landscape> turned;
    /// The game has gone to the background (`suspended`) or come back from it (`resumed`). The two
    /// always alternate.
    Signal<> suspended;
    Signal<> resumed;
    /// The last event before the program ends.
    Signal<> exiting;

    virtual bool isFullScreen() const { return isFullScreen_; }
    virtual void setFullScreen(bool isFull) { isFullScreen_ = isFull; }
    /// While true, the display doesn't dim when the player isn't touching it.
    virtual void keepAwake(bool /*isAwake*/) {}

    /// Opens a web or mail address in the system's program for it. Returns false if there is none.
    /// The game calls this through its Phone, which checks the address.
    virtual bool openURL(const std::string& /*url*/) { return true; }
    /// Copies the text to the clipboard.
    virtual void copyText(const std::string& /*text*/) {}

    /// Ends the program after the current frame.
    void quit() { isQuitting_ = true; }
    bool isQuitting() const { return isQuitting_; }

private:
    bool isFullScreen_ = false;
    bool isQuitting_ = false;
};

}  // namespace ravel
