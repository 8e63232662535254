// A hero's portrait below the counters. Its bar shows his health or, while he is dead, the time
// until his return. Owned by the `Hero`.
#pragma once

#include "engine/Image.h"

namespace ravel {

class GameEngine;

class HeroIcon {
public:
    /// `num` is the position in the row, from 1.
    HeroIcon(GameEngine& battle, const std::string& hero, int num);

    /// Sent for a tap while the hero is alive.
    Signal<> tapped;
    /// Sent for a tap while the hero is dead, which buys his return. Not sent if the finger came
    /// down before the player could see the price.
    Signal<> bought;
    /// Sent with the finger's id when it drags the hero out of the portrait. Lifting it is then no
    /// tap.
    Signal<int> draggedOut;

    void select(bool isSelected);
    void setHp(double hp, double maxHp);
    void setRestoreProgress(int left, int total);
    /// Darkens the portrait and shows the price of an immediate return, in gems.
    void lockIcon(int price);
    void unlockIcon();

private:
    void eventTouch(const Touch& touch);

    GameEngine& battle_;
    Ref<Group> model_;
    Ref<Node> halo_;
    Ref<Image> portrait_;
    Ref<Sprite> bar_;
    Ref<Group> badge_;
    bool isLocked_ = false;
    bool isPressed_ = false;
    bool wasLockedAtPress_ = false;
};

}  // namespace ravel
