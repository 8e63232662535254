// The Lucky Wheel of the Chest Road: it pays steps. What it will stop on is settled at the tap that
// starts it, and from then on nobody can close it.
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

    /// Shows how long the road stays open, if that is known. `onDone` is called once when the spin
    /// has been shown, and not at all if the player closes the wheel instead.
    LuckyWheel(Game& game, OnDone onDone, std::optional<Seconds> roadEnd = std::nullopt);

private:
    void addButton();
    void buy();
    void spin(const WheelSpin& result);
    Task showSpin();
    /// Counts up the steps that were won, and closes the wheel.
    Task giveMoney();
    Task cheer();
    void onClose() override;

    OnDone onDone_;
    const bool isMoneyGame_;  ///< the spin costs gems
    /// Where the wheel and its button stand.
    const float wheelX_;
    std::optional<WheelSpin> spin_;
    Ref<PrizeWheel> wheel_;
    Ref<NumberText> stepsWon_;
    Ref<BtnNew> button_;
    Ref<XCounter> counter_;
};

}  // namespace ravel
