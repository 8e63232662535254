// The ring round a tower through which the player builds, raises and sells it. Every control takes
// two taps in a row: the first marks it, the second acts. Its tower owns it.
#pragma once

#include "battle/towers/Tower.h"

namespace ravel {

class TowerMenu {
public:
    explicit TowerMenu(Tower& tower);

    /// From the start of its opening to the end of its closing.
    bool isMenuShowed() const { return menuGroup_ != nullptr; }
    void showMenu();
    void hideTweenMenu();
    void hideMenu();

private:
    void addBuildRing();
    void addUpgradeIcon(Vec2 place, const TowerCard& card);
    void addSellButton();
    void addPrice(Group& control, int price);
    void onSecondTap(const Ref<Group>& control, Callback action);

    Tower& tower_;
    GameEngine& battle_;
    Scope open_;
    Ref<Group> menuGroup_;
    Ref<Node> mark_;
    bool isClosing_ = false;
};

}  // namespace ravel
