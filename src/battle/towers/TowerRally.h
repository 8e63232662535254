// The player's orders to a tower's warriors: while rally mode is on, a finger points at a place or
// an enemy. Its tower owns it.
#pragma once

#include "battle/towers/Tower.h"

namespace ravel {

class TowerRally {
public:
    explicit TowerRally(Tower& tower);

    bool isOn() const { return isOn_; }
    /// Rally mode on: the next finger on the field gives the order.
    void addListenerToStage();
    /// Rally mode off.
    void removeBackImage();
    /// Rally mode in place of the menu.
    void setUnitsToMove();
    /// The range is shown and the warriors are selected until the last token is dropped.
    [[nodiscard]] Token showCircle() { return circleHold_.take(); }

    /// A phase of the finger that gives the order, on the field.
    void follow(const Touch& touch);
    bool isInAttackRange(Vec2 point, bool isTarget = false) const;

private:
    struct Aim {
        Vec2 point;
        GameUnit* enemy;
        std::optional<Vec2> place;  ///< none: no order can be given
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
