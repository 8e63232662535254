// A window that fills the screen like a room: a painted wall, a title at the top and a close button
// in the corner. Subclasses add their content to `body`, whose origin is the centre of the screen.
#pragma once

#include "ui/Ribbon.h"
#include "ui/Window.h"

namespace ravel {

/// Adds a picture from "rooms/" that is always as wide as the screen.
Ref<Image> addWall(Game& game, Group& parent, const std::string& wall, Vec2 middle = {});

class Room : public Window {
public:
    /// `wall` is the name of a picture in "rooms/". If it is empty, the room has no wall.
    Room(Game& game, const std::string& wall, const std::string& title = {},
         const WindowSounds& sounds = {});

protected:
    /// Position for a group in `body` that should use screen coordinates, for example for shelves
    /// and strips.
    static constexpr Vec2 CORNER{-GW / 2, -GH / 2};

    void setTitle(const std::string& title) { title_->setText(title); }
    /// Adds a gem counter left of the close button. If `openShop` is set, a tap on it opens the
    /// shop.
    Ref<Group> showGems(Callback openShop = {});
    /// The close button. It is silent unless the room sets a sound.
    BtnNew& wayOut() const { return *wayOut_; }

private:
    Ref<Group> corner_;
    Ref<Ribbon> title_;
    Ref<BtnNew> wayOut_;
};

}  // namespace ravel
