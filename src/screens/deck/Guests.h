// At the outpost a film brings a hero whom the player has not: two of them, for one battle. This is
// their part of the deck screen: the signs on their portraits, and the seats that come for them.
#pragma once

#include "ui/CardTray.h"

namespace ravel {

class Guests {
public:
    /// `owner` is the scope of the screen, `seatLayer` what lies under the slots, and `overlay`
    /// above them.
    Guests(Game& game, Scope& owner, Ref<Group> seatLayer, Ref<Group> overlay,
           Ref<CardTray> heroes);

    /// Puts the sign of a film on a hero who isn't the player's, if there is one to show.
    void addAdSign(const TrayItem& hero);
    /// He is the player's now, and needs no film.
    static void removeAdSign(const TrayItem& hero);
    /// The player has tapped on him.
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
