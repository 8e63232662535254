// What a finger on the battlefield means. On bare ground it pans and zooms; a tap on a spot opens
// that tower's menu; a drag from a tower or from one of the player's units gives an order. The
// battle owns it. All touches that it passes on are in the field's units, not the screen's.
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

    /// A finger has come down on the field, for whatever purpose: what is open should close.
    Signal<> pressed;
    /// No hero stays selected: a tower is given orders, or the battle pauses or ends.
    Signal<> unselected;

    // The player's units that have neither a tower nor a road: heroes and what they summon. A touch
    // on a companion counts as one on its owner; while a hero is selected, only if the two are
    // close together.

    /// Every phase of a finger that came down on one. Only a release that is meant as an order
    /// comes as ended; any other, such as a tap, as cancelled.
    Signal<GameUnit&, const Touch&> unitDragged;
    /// Also on a unit that walks a road. Comes after the end of the drag.
    Signal<GameUnit&, const Touch&> unitTapped;

    /// Until the scope ends, a finger on the field neither pans nor presses anything: `listener`
    /// gets all its phases, also over buttons. Of several such listeners only the newest is called.
    void takeOrders(Scope& scope, Listener listener);
    /// Until the scope ends, `listener` gets the touches that would otherwise open a menu or do
    /// nothing. The field still pans and zooms: a drag that has moved it ends as cancelled. What
    /// comes down on one of the player's units or on a tower is meant for those.
    void takeTaps(Scope& scope, Listener listener) {
        tapTakers_.connect(scope, std::move(listener));
    }

    /// For a tap on its spot: opens that tower's ring, unless it was open as the finger came down.
    void openRing(Tower& tower);

    /// A point of the screen on the field.
    Vec2 getScalePoint(Vec2 onScreen) const;
    Touch onField(Touch touch) const;
    /// Whose spot or upgrade marker is there.
    Tower* getClickTower(Vec2 onField) const;
    /// The living unit under the point whose heart is nearest to it: of the player's, or of all
    /// others.
    GameUnit* getUnitInCube(Vec2 onField, bool isFriend = false) const;
    /// Which of the player's units the finger means. While a hero is selected that is none if the
    /// finger lies only beside a body, or if an enemy is nearer.
    GameUnit* ownUnitAt(Vec2 onField) const;

private:
    /// The same with room for a thumb: for a finger that is lifted where it came down.
    GameUnit* ownUnitNear(Vec2 onField) const;
    void eventUnitClick(const Touch& touch);
    void startOrder(const Touch& press, GameUnit* unit);
    void eventStageClickMoveTo(const Touch& touch, Tower* commanded, GameUnit* unit);

    GameEngine& battle_;
    Signal<const Touch&> tapTakers_;
    Tower* pressedTower_ = nullptr;
    bool wasRingOpen_ = false;  // of that tower, before the finger closed it
};

}  // namespace ravel
