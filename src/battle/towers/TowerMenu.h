// The ring of buttons around a tower, with which the player builds, upgrades and sells it. The
// first tap on a button explains it, the second one acts. While the ring is closed, an arrow above
// the tower tells the player that there is enough money for the next level.
#pragma once

#include "battle/towers/Tower.h"

namespace ravel {

class TowerAdsIcon;

class TowerMenu {
public:
    explicit TowerMenu(Tower& tower);

    /// True from the start of the opening animation to the end of the closing one.
    bool isMenuShowed() const { return menuGroup_ != nullptr; }
    bool isOpen() const { return isMenuShowed() && !isClosing_; }
    /// The ring on the screen, or null.
    const Ref<Group>& ring() const { return menuGroup_; }
    void showMenu();
    void hideTweenMenu();
    void hideMenu();
    /// Returns the area of the field where the arrow above the tower can be tapped. Empty if there
    /// is no arrow.
    Rect markerBox() const;

    /// Adds the button that revives dead warriors, if the ring is open.
    void showRiseIcon();
    void removeRiseIcon();

    /// Offers the next level for watching an ad, for `time` ticks. Does nothing if this tower has
    /// such an offer already.
    void addAdsIcon(int time);
    void hideAdsIcon();

private:
    /// What happens at the first and at the second tap on a button.
    struct Taps {
        std::function<void(const Node& control)> explain;
        Callback act;
        std::function<bool()> isAffordable{};  ///< if empty, always true
    };

    Vec2 centre() const;
    /// True if a part of the building, or the place of the arrow above it, is on the screen.
    bool isTowerInView() const;
    Vec2 ringPlace(std::size_t card) const;
    void addContents();
    Ref<Group> addControl(Vec2 place, const std::string& name);
    /// Adds a button that buys `level`.
    Ref<Group> addUpgradeIcon(Vec2 place, const TowerCard& card, int level);
    void addShortcut(int level);
    void addSellButton();
    void addPrice(Group& control, int price);
    /// Shows the button in grey while `isEnabled` returns false.
    void greyUnless(const Ref<Group>& control, std::function<bool()> isEnabled);
    void onTaps(const Ref<Group>& control, Taps taps);
    void explain(const Node& control, std::string_view textKey);
    void payAndClose(bool isAffordable, const Callback& purchase);
    void resetHelps();
    void updateShortcut();
    /// Shows or hides the arrow above the tower.
    void updateGradeIcon();

    Tower& tower_;
    GameEngine& battle_;
    Scope ringScope_;
    Ref<Group> menuGroup_;
    Ref<Group> riseIcon_;
    Ref<Group> shortcut_;
    int shortcutLevel_ = 0;
    Ref<Node> firstTapMark_;  // on the button that was tapped once
    Ref<Group> gradeMarker_;  // the arrow above the tower
    Ref<TowerAdsIcon> adsIcon_;
    Handle bobbing_;
    Handle rangeCircle_;
    std::vector<Handle> controlListeners_;  // of the buttons, until the ring closes
    bool isClosing_ = false;
    Callback freeTaps_;  // accepts taps again; they are ignored after a purchase or sale
};

}  // namespace ravel
