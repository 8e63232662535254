// A hero's portrait under the counters, with a bar for his health or, while he is dead, for
// his return. His `Hero` owns it; it leaves the screen with the level.
#pragma once

#include "engine/Image.h"

namespace ravel {

class GameEngine;

class HeroIcon {
public:
    /// `num` is its place in the row, from 1.
    HeroIcon(GameEngine& battle, const std::string& hero, int num);

    /// While he lives.
    Signal<> tapped;
    /// A tap while he is dead buys his return. It isn't sent if the finger came down before the
    /// player could see the price.
    Signal<> bought;
    /// The finger with that id has left it, and won't count as a tap.
    Signal<int> draggedOut;

    void select(bool isSelected);
    void setHp(double hp, double maxHp);
    void setRestoreProgress(int left, int total);
    /// Darkens the face and shows the gems that bring him back at once.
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
    bool isBuying_ = false;
};

}  // namespace ravel
