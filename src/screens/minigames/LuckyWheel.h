// The Lucky Wheel of the Chest Road: it pays steps. What it will stop on is settled at the tap that
// starts it, and from then on nobody can close it.
#pragma once

#include "model/minigames/ChestRoad.h"
#include "screens/minigames/XCounter.h"
#include "ui/AnimTextField.h"
#include "ui/Window.h"

namespace ravel {

class LuckyWheel final : public Window {
public:
    using OnDone = std::function<void(const WheelSpin&)>;

    /// Shows how long the road stays open, if that is known. `onDone` is called once when the spin
    /// has been shown, and not at all if the player closes the wheel instead.
    LuckyWheel(Game& game, OnDone onDone, std::optional<Seconds> end = std::nullopt);

private:
    void addWheel();
    void addButton();
    void buy();
    void spin(const WheelSpin& result);
    Task turn();
    Task giveMoney();
    Task swell();
    void watchPointer();
    Task flick(float angle);
    int segmentUnderPointer() const;

    OnDone onDone_;
    const bool isMoneyGame_;
    std::optional<WheelSpin> spin_;
    Ref<Group> wheel_;
    Ref<Node> pointer_;
    Ref<NumberText> score_;
    Ref<BtnNew> button_;
    Ref<XCounter> counter_;
    Ref<Node> panel_;
    Signal<> tapped_;
    int prevNum_ = 0;
};

}  // namespace ravel
