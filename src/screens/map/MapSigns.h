// The three kinds of sign at the edges of the map: alerts, offers and buttons of features.
// MapEventsManager makes them, and gives alerts and offers a slot, counted from 0 at the top. A tap
// calls the notice's `back`.
#pragma once

#include "engine/Scoped.h"
#include "services/events/MapEvents.h"
#include "ui/BtnNew.h"
#include "ui/HelpElements.h"

namespace ravel {

/// The alert's text slides out as soon as the player is free to read it, and whenever a finger
/// rests on it. After half a second the touch is no tap any more, since the player only wants to
/// read.
class AlertButton final : public Scoped<> {
public:
    /// Distance from the centre of the alerts to the edge of the screen's safe area.
    static constexpr float TO_EDGE = 50;

    AlertButton(Game& game, const MapNotice& notice, int slot);

    const MapNotice notice;

    void setPosition(int slot);
    /// Slides the alert out of the screen and removes it.
    void close();

private:
    void addHint();
    Task introduce();
    void showHint(bool isShown);
    Task slideHint(bool isShown);
    bool eventTouch(const Touch& touch);
    Task leave();

    Game& game_;
    Ref<Group> model_;
    Ref<Node> target_;
    Ref<Group> hint_;
    Handle sliding_;
    Scope delayedSound_;
    int pressedAt_ = 0;  // in frames
    Handle listener_;
};

/// A round sign whose picture shows what is offered.
class OfferButton final : public Scoped<> {
public:
    OfferButton(Game& game, const MapNotice& notice, int slot);

    const MapNotice notice;

    void setPosition(int slot);
    void close();

private:
    void addPicture(Group& icon);
    Task leave();

    Game& game_;
    Ref<BtnNew> button_;
};

/// The button of a feature. The notice's name is also the name of the button, of its icon and of
/// its text.
class MapMenuButton final : public BtnNew {
public:
    /// The name of the shop's button, which stands apart from the others and looks different.
    static constexpr std::string_view SHOP = "SHOP_MENU";

    MapMenuButton(Game& game, const MapNotice& notice);

    /// Marks the button, to tell the player that something new waits there.
    void addAlert();
    void removeAlert();
    bool hasAlert() const { return attention_ != nullptr; }

private:
    Game& game_;
    Ref<Node> attention_;
};

/// Returns the place of the button's icon, at which a lesson's hand points.
LiveRect iconOf(Ref<Node> button);

}  // namespace ravel
