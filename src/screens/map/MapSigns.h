// The three kinds of sign at the edges of the map. MapEventsManager makes them, and gives the first
// two their slots, which count from 0 at the top. A tap calls the notice's `back`.
#pragma once

#include "engine/Scoped.h"
#include "services/events/MapEvents.h"
#include "ui/BtnNew.h"
#include "ui/HelpElements.h"

namespace ravel {

/// Its text slides out beside it when it comes, and for as long as a finger rests on it; a finger
/// that rests for half a second only wants to read.
class AlertButton final : public Scoped<> {
public:
    /// From the middle of the column to the edge of a screen that can be used to its very rim.
    static constexpr float TO_EDGE = 50;

    AlertButton(Game& game, const MapNotice& notice, int slot);

    const MapNotice notice;

    void setPosition(int slot);
    /// Slides away and removes itself.
    void close();

private:
    void addHint();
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
    int pressedAt_ = 0;  // of the clock of frames
    Handle listener_;
};

/// Its picture tells what is offered.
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

/// It has the notice's name, which is also that of its icon and of its text.
class MapMenuButton final : public BtnNew {
public:
    /// The shop's stands apart from those of the other features, and looks different.
    static constexpr std::string_view SHOP = "SHOP_MENU";

    MapMenuButton(Game& game, const MapNotice& notice);

    /// The mark that something waits there.
    void addAlert();
    void removeAlert();
    bool hasAlert() const { return attention_ != nullptr; }

private:
    Game& game_;
    Ref<Node> attention_;
};

/// Where a hand points at such a button: at its icon, be it marked or not.
Spot iconOf(Ref<Node> button);

}  // namespace ravel
