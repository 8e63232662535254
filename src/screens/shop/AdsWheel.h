// The gem wheel. It spins by itself until the player taps, pays what it stops at, and leaves; there
// is no other way out. The rules are in `GemWheel.h`: the prize is settled at the tap, and all that
// is seen afterwards only shows it.
#pragma once

#include "ui/Counter.h"
#include "ui/PrizeWheel.h"
#include "ui/Window.h"

namespace ravel {

class AdsWheel final : public Window {
public:
    /// `onWon` hears how many gems it were, once the wheel has left.
    explicit AdsWheel(Game& game, std::function<void(int gems)> onWon = {});

private:
    void addCounter();
    Task play();
    Task countGems();

    Ref<PrizeWheel> wheel_;
    Ref<Counter> counter_;
    int won_ = 0;
};

}  // namespace ravel
