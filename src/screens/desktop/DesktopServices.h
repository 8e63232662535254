// What a phone would do for the game, done by the game itself on a desktop: alerts and sharing as
// windows, ads of its own, a store that asks for no money, reminders as banners, achievements and
// scores in a file. The application owns it, and it must outlive the game.
#pragma once

#include "model/Game.h"

namespace ravel {

class DesktopServices {
public:
    DesktopServices();
    ~DesktopServices();

    /// The platform, with these wherever it has no provider of its own.
    Platform completed(Platform platform);
    /// The game that was made from that platform, before its first frame.
    void serve(Game& game);

private:
    struct Parts;
    std::unique_ptr<Parts> parts_;
};

}  // namespace ravel
