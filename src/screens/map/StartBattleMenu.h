// The base class of most windows that start a battle from the map: the frame, a picture of the
// field, and the payment that leads to the next screen.
#pragma once

#include "model/map/NodeData.h"
#include "services/events/ScreenEvents.h"
#include "ui/Pay.h"
#include "ui/Window.h"

namespace ravel {

class StartBattleMenu : public Window {
public:
    /// A tap beside the design area closes the window. So does a tap inside that area, if it is
    /// less than `closingBand` from the left or right side.
    StartBattleMenu(Game& game, const NodeData& place, float closingBand = 100);

protected:
    static constexpr Vec2 SIZE{920, 650};
    /// y of the start button, on the lower edge of the window.
    static constexpr float FOOT = SIZE.y / 2 - 16;
    /// x of the centre of everything beside the picture.
    static constexpr float RIGHT_COLUMN = 206;
    static constexpr Vec2 PICTURE_PLACE{-196, -146};

    /// Shows the battle's field in the upper left corner.
    void addPicture(Group& parent, const std::string& battle);
    void addDescription(float y, float height);
    /// Adds the start button, which shows the price in energy and calls `start`.
    Ref<BtnNew> addStart(Group& parent, Vec2 position, Callback start);
    /// Takes the price, calls `prepare` to set up the next battle, and opens the screen `next`.
    /// Once the price has been taken, further calls do nothing.
    void startFor(const Quote& quote, const Callback& prepare, ScreenId next = MENU_CARDS);
    void startForEnergy(const Callback& prepare, ScreenId next = MENU_CARDS);

    const NodeData& levelData;

private:
    Scope choosing_;
};

}  // namespace ravel
