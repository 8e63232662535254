// The gem wheel. It spins by itself until the player taps, pays what it stops at, and leaves; there
// is no other way out. The rules are in `GemWheel.h`: the prize is settled at the tap, and all that
// is seen afterwards only shows it.
#pragma once

#include "ui/Counter.h"
#include "ui/Window.h"

namespace ravel {

class AdsWheel final : public Window {
public:
    /// `onWon` hears how many gems it were, once the wheel has left.
    explicit AdsWheel(Game& game, std::function<void(int gems)> onWon = {});

private:
    void addWheel();
    void addCounter();
    Task play();
    void kickPointer();
    void stop();
    Task comeToRest(float rotation);
    Task countGems();

    Ref<Group> wheel_;
    Ref<Node> pointer_;
    Ref<Text> hint_;
    Ref<TouchArea> field_;
    Ref<Counter> counter_;
    Handle kicks_;
    int segment_ = 0;
    const int gemsBefore_;
    int won_ = 0;
};

}  // namespace ravel
