// What a finger on the battlefield means. It pans and zooms the field, and a tap on a tower's spot
// opens that tower's menu. The battle owns it.
#pragma once

#include "ui/PinchZoom.h"

namespace ravel {

class FieldTouches {
public:
    explicit FieldTouches(GameEngine& battle);

    PinchZoom zoom;

    /// A point of the screen on the field.
    Vec2 getScalePoint(Vec2 onScreen) const;
    Tower* getClickTower(Vec2 onField) const;

private:
    void eventUnitClick(const Touch& touch);

    GameEngine& battle_;
    Tower* pressedTower_ = nullptr;
};

}  // namespace ravel
