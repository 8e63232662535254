// The player's orders to a tower's warriors. In rally mode, the next touch on the field sends them
// to a place or an enemy. Owned by the `Tower`.
#pragma once

#include "battle/towers/Tower.h"

namespace ravel {

class TowerRally {
public:
    explicit TowerRally(Tower& tower);

    bool isOn() const { return isOn_; }
    /// Starts rally mode: the next touch on the field gives the order.
    void addListenerToStage();
    /// Ends rally mode.
    void removeBackImage();
    /// Closes the tower's menu and starts rally mode.
    void setUnitsToMove();
    /// Shows the tower's range and selects its warriors until the last token is dropped.
    [[nodiscard]] Token showCircle() { return circleHold_.take(); }

    /// Handles a touch on the field in rally mode: previews the order, and gives it when the finger
    /// is lifted.
    void follow(const Touch& touch);
    bool isInAttackRange(Vec2 point, bool isTarget = false) const;

private:
    struct Aim {
        Vec2 point;
        GameUnit* enemy;
        std::optional<Vec2> place;  ///< if empty, no order can be given
    };

    Aim aimAt(Vec2 point) const;
    void eventTouch(const Touch& touch);
    void setCircle(bool isShown);
    void showMarker(const Aim& aim);
    void giveOrder(const Aim& aim);
    void attack(GameUnit& enemy, Vec2 point);
    bool reaches(const GameUnit& man, Vec2 point) const;
    bool isFitTarget(const GameUnit& enemy) const;
    void playSomeVoiseSound();

    Tower& tower_;
    GameEngine& battle_;
    Ref<Node> radiusImage_;
    Hold circleHold_;
    bool isOn_ = false;
    Scope modeScope_;
};

}  // namespace ravel
