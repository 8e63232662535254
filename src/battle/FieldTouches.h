// Handles touches on the battlefield: dragging the ground pans and zooms, a tap on a tower's spot
// opens its menu, and a drag from a tower or one of the player's units gives an order. Owned by the
// battle. Listeners get all touches in field coordinates.
#pragma once

#include "battle/OrderMarker.h"
#include "ui/PinchZoom.h"

namespace ravel {

class Tower;

class FieldTouches {
public:
    using Listener = std::function<void(const Touch& onField)>;

    explicit FieldTouches(GameEngine& battle);

    PinchZoom zoom;
    OrderMarker marker;

    /// Sent when a finger touches the field for any purpose, and when the player uses a portrait,
    /// card or wave icon. Open menus should close then.
    Signal<> pressed;
    /// Sent when the selected hero should be deselected, for example because a tower gets orders or
    /// the battle is paused.
    Signal<> unselected;

    // The next two signals report touches on heroes and on other units without a tower. A touch on
    // a companion counts as a touch on its owner. While a hero is selected, this is only so if
    // companion and owner are close together.

    /// Sent for each phase of a touch that began on a unit, but not for units that follow a road.
    /// The last phase is `Ended` only if the player gives an order; in all other cases, such as a
    /// tap, it is `Cancelled`.
    Signal<GameUnit&, const Touch&> unitDragged;
    /// Sent for a tap on a unit, after the last `unitDragged`. Units that follow a road are
    /// included.
    Signal<GameUnit&, const Touch&> unitTapped;

    /// Until the scope ends, `listener` gets all phases of each touch on the field, even while the
    /// finger is over a button. The field itself doesn't react to these touches. If there are
    /// several such listeners, only the newest one is called.
    void takeOrders(Scope& scope, Listener listener);
    /// Until the scope ends, `listener` gets the touches that would otherwise open a menu or do
    /// nothing. The player can still pan the field; a touch with which he has done so ends as
    /// `Cancelled`. Touches that begin on a tower or on one of the player's units aren't passed on.
    void takeTaps(Scope& scope, Listener listener) {
        tapTakers_.connect(scope, std::move(listener));
    }

    /// Called for a tap on the tower's spot. Opens the tower's menu, unless it was open when the
    /// touch began.
    void openRing(Tower& tower);

    /// Cancels all touches, closes all menus on the field, and deselects all towers and units.
    /// `CutScene` calls this. A scene without its bars must do so itself; otherwise an open menu
    /// could cover the scene, and fingers that are down already could disturb it.
    void clearField();

    /// Converts a point from screen to field coordinates.
    Vec2 getScalePoint(Vec2 onScreen) const;
    Touch onField(Touch touch) const;
    /// Returns the tower whose spot or upgrade marker is at this point.
    Tower* getClickTower(Vec2 onField) const;
    /// Returns the living unit at this point; if there are several, the one whose heart is nearest.
    /// With `isFriend`, it searches the player's units, otherwise all other units.
    GameUnit* getUnitInCube(Vec2 onField, bool isFriend = false) const;
    /// Returns the player's unit that is touched. While a hero is selected, no enemy may be nearer,
    /// and the touch must hit the body of any unit that isn't a hero.
    GameUnit* ownUnitAt(Vec2 onField) const;

private:
    /// Like `ownUnitAt`, but accepts a larger area, and returns a companion instead of its owner.
    /// Also used for a finger that is lifted, to find out whether it is still on the unit that it
    /// touched.
    GameUnit* ownUnitNear(Vec2 onField) const;
    void eventUnitClick(const Touch& touch);
    void startOrder(const Touch& press, GameUnit* unit);
    void eventStageClickMoveTo(const Touch& touch, Tower* commanded, GameUnit* unit);

    GameEngine& battle_;
    Signal<const Touch&> tapTakers_;
    Tower* pressedTower_ = nullptr;
    bool wasRingOpen_ = false;  // whether the ring of `pressedTower_` was open before this touch
};

}  // namespace ravel
