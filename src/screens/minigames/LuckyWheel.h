// The Lucky Wheel of the Chest Road, on which the player wins steps. The result is settled at the
// tap that starts the wheel; from then on the window can't be closed.
#pragma once

#include "model/minigames/ChestRoad.h"
#include "screens/minigames/XCounter.h"
#include "ui/AnimTextField.h"
#include "ui/PrizeWheel.h"
#include "ui/Window.h"

namespace ravel {

class LuckyWheel final : public Window {
public:
    using OnDone = std::function<void(const WheelSpin&)>;

    /// If `roadEnd` is given, the window shows how long the road stays open. `onDone` is called
    /// once, after the spin has been shown; if the player closes the window without a spin, it
    /// isn't called.
    LuckyWheel(Game& game, OnDone onDone, std::optional<Seconds> roadEnd = std::nullopt);

private:
    void addButton();
    void buy();
    void spin(const WheelSpin& result);
    Task showSpin();
    /// Counts up the steps that were won, then closes the window.
    Task giveMoney();
    Task cheer();
    void onClose() override;

    OnDone onDone_;
    const bool isMoneyGame_;  ///< the spin costs gems
    /// The wheel and its button have the same x.
    const float wheelX_;
    std::optional<WheelSpin> spin_;
    Ref<PrizeWheel> wheel_;
    Ref<NumberText> stepsWon_;
    Ref<BtnNew> button_;
    Ref<XCounter> counter_;
};

}  // namespace ravel
