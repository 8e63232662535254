// What the windows share from which a battle of the map starts: the frame, a picture of the field,
// and the way through the payment into the deck.
#pragma once

#include "model/map/NodeData.h"
#include "services/events/ScreenEvents.h"
#include "ui/Pay.h"
#include "ui/Window.h"

namespace ravel {

class StartBattleMenu : public Window {
public:
    /// A tap nearer than `closingBand` to a side of the design area, or beyond it, closes it.
    StartBattleMenu(Game& game, const NodeData& place, float closingBand = 100);

protected:
    static constexpr Vec2 SIZE{920, 650};
    /// The start button lies on the lower edge.
    static constexpr float FOOT = SIZE.y / 2 - 16;
    /// The middle of what stands beside the picture.
    static constexpr float RIGHT_COLUMN = 206;
    static constexpr Vec2 PICTURE_PLACE{-196, -146};

    /// Of the field of that battle, in the upper left corner.
    void addPicture(Group& parent, const std::string& battle);
    void addDescription(float y, float height);
    /// It costs energy, and calls `start`.
    Ref<BtnNew> addStart(Group& parent, Vec2 place, Callback start);
    /// Takes the price, calls `prepare`, which makes the next battle, and leaves for `next`.
    /// Further presses do nothing.
    void startFor(const Quote& quote, const Callback& prepare, ScreenId next = MENU_CARDS);
    void startForEnergy(const Callback& prepare, ScreenId next = MENU_CARDS);

    const NodeData& levelData;

private:
    Scope choosing_;
};

}  // namespace ravel
