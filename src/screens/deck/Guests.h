// At an outpost the player can watch ads to borrow up to two heroes for one battle. This class adds
// them to the deck screen: signs on their portraits, and seats that appear when they join.
#pragma once

#include "ui/CardTray.h"

namespace ravel {

class Guests {
public:
    /// `owner` is the scope of the deck screen. `seatLayer` contains the slots, and `overlay` lies
    /// above them.
    Guests(Game& game, Scope& owner, Ref<Group> seatLayer, Ref<Group> overlay,
           Ref<CardTray> heroes);

    /// Adds an ad sign to the portrait of a hero whom the player doesn't own, if there is an ad.
    void addAdSign(const TrayItem& hero);
    /// Removes the ad sign, for example because the player has hired the hero.
    static void removeAdSign(const TrayItem& hero);
    /// Called when the player taps a locked hero. If the hero has an ad sign, shows the ad, after
    /// which the hero takes a seat.
    void watchAdFor(const TrayItem& hero);

private:
    void addSeats();
    void seatGuest(const std::string& name);
    void seatLateGuests();

    Game& game_;
    Scope& owner_;
    Ref<Group> seatLayer_, overlay_;
    Ref<CardTray> heroes_;
    std::vector<Ref<Group>> seats_;
};

}  // namespace ravel
