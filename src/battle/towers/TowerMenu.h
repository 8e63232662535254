// The ring round a tower through which the player builds, raises and sells it, and the arrow that
// tells, while the ring is closed, that the next level can be paid. Every control takes two taps in
// a row: the first explains it, the second acts. Its tower owns it.
#pragma once

#include "battle/towers/Tower.h"

namespace ravel {

class TowerAdsIcon;

class TowerMenu {
public:
    explicit TowerMenu(Tower& tower);

    /// From the start of its opening to the end of its closing.
    bool isMenuShowed() const { return menuGroup_ != nullptr; }
    bool isOpen() const { return isMenuShowed() && !isClosing_; }
    /// What is shown, or null.
    const Ref<Group>& ring() const { return menuGroup_; }
    void showMenu();
    void hideTweenMenu();
    void hideMenu();
    /// Where on the field the arrow over the closed tower can be tapped; empty if there is none.
    Rect markerBox() const;

    /// Does nothing unless the ring is open.
    void showRiseIcon();
    void removeRiseIcon();

    /// For `time` ticks, a film raises the tower in place of coins. There is one such offer at a
    /// time.
    void addAdsIcon(int time);
    void hideAdsIcon();

private:
    /// What a control does at its first tap and at its second.
    struct Taps {
        std::function<void(const Node& control)> explain;
        Callback act;
        std::function<bool()> isAffordable{};  ///< left out: it always is
    };

    Vec2 centre() const;
    Vec2 ringPlace(std::size_t card) const;
    void addContents();
    Ref<Group> addControl(Vec2 place, const std::string& name);
    /// A control that buys that level.
    Ref<Group> addUpgradeIcon(Vec2 place, const TowerCard& card, int level);
    void addShortcut(int level);
    void addSellButton();
    void addPrice(Group& control, int price);
    /// Greys it while `isEnabled` says no.
    void greyUnless(const Ref<Group>& control, std::function<bool()> isEnabled);
    void onTaps(const Ref<Group>& control, Taps taps);
    void explain(const Node& control, std::string_view textKey);
    void payAndClose(bool isAffordable, const Callback& purchase);
    void resetHelps();
    void updateShortcut();
    /// Shows or hides the arrow over the closed tower.
    void updateGradeIcon();

    Tower& tower_;
    GameEngine& battle_;
    Scope ringScope_;
    Ref<Group> menuGroup_;
    Ref<Group> riseIcon_;
    Ref<Group> shortcut_;
    int shortcutLevel_ = 0;
    Ref<Node> firstTapMark_;  // on the control that has had its first tap
    Ref<Group> gradeMarker_;  // that arrow
    Ref<TowerAdsIcon> adsIcon_;
    Handle bobbing_;
    Handle rangeCircle_;
    std::vector<Handle> controlListeners_;  // the controls, until the ring closes
    bool isClosing_ = false;
    Callback freeTaps_;  // that have bought or sold something in the last ring
};

}  // namespace ravel
