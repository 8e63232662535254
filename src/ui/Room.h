// A window that is a room: a painted wall between two posts at the edges of the screen, with the
// title on a ribbon at its top and the way out in the corner. What stands in it is put into `body`,
// whose origin is the middle of the screen.
#pragma once

#include "ui/Ribbon.h"
#include "ui/Window.h"

namespace ravel {

/// One of the pictures in "rooms/", as wide as the screen, with its posts at the edges.
Ref<Image> addWall(Game& game, Group& parent, const std::string& wall, Vec2 middle = {});

class Room : public Window {
public:
    /// `wall` is one of the pictures in "rooms/". Without one, the room is out in the open.
    Room(Game& game, const std::string& wall, const std::string& title = {},
         const WindowSounds& sounds = {});

protected:
    /// Where a group of `body` has the coordinates of the screen: 0, 0 is then the upper left
    /// corner of the design area. Shelves and strips stand here.
    static constexpr Vec2 CORNER{-GW / 2, -GH / 2};

    void setTitle(const std::string& title) { title_->setText(title); }
    /// Left of the way out; a tap opens the shop if there is one to open.
    Ref<Group> showGems(Callback openShop = {});
    /// It makes no sound unless the room gives it one.
    BtnNew& wayOut() const { return *wayOut_; }

private:
    Ref<Group> corner_;
    Ref<Ribbon> title_;
    Ref<BtnNew> wayOut_;
};

}  // namespace ravel
