// At the outpost a film brings a hero whom the player has not: two of them, for one battle. This is
// their part of the deck screen: the signs on their portraits, and the seats that come for them.
#pragma once

#include "ui/CardTray.h"

namespace ravel {

class Guests {
public:
    /// `owner` is the scope of the screen, `seats` what lies under the slots, and `overlay` above
    /// them.
    Guests(Game& game, Scope& owner, Ref<Group> seats, Ref<Group> overlay, Ref<CardTray> heroes);

    /// Puts the sign of a film on a hero who isn't the player's, if there is one to show.
    void offer(const TrayItem& hero);
    /// He is the player's now, and needs no film.
    static void withdraw(const TrayItem& hero);
    /// The player has tapped on him.
    void invite(const TrayItem& hero);

private:
    void addSeats();
    void bring(const std::string& name);
    void showLate();

    Game& game_;
    Scope& owner_;
    Ref<Group> seats_, overlay_;
    Ref<CardTray> heroes_;
    std::vector<Ref<Group>> places_;
};

}  // namespace ravel
