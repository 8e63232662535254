// Replaces a phone's services on a desktop: alerts and sharing are windows, ads are the game's own,
// the store is free, reminders are banners, and achievements and scores are saved in a file. The
// application owns this object, which must outlive the game.
#pragma once

#include "model/Game.h"

namespace ravel {

class DesktopServices {
public:
    DesktopServices();
    ~DesktopServices();

    /// Returns the platform with these services added where it has none of its own.
    Platform completed(Platform platform);
    /// Connects the services to the game that was created from that platform. Must be called before
    /// the first frame.
    void serve(Game& game);

private:
    struct Parts;
    std::unique_ptr<Parts> parts_;
};

}  // namespace ravel
