// The gem wheel. It spins until the player taps, pays the gems at which it stops, and closes; there
// is no other way out. `GemWheel.h` has the rules: the prize is decided and paid at the tap, before
// the wheel has stopped.
#pragma once

#include "ui/Counter.h"
#include "ui/PrizeWheel.h"
#include "ui/Window.h"

namespace ravel {

class AdsWheel final : public Window {
public:
    /// `onWon` gets the number of gems after the window has closed.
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
