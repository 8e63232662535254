// The time that is left until a moment of the game clock, on a dark plate. When it is over it calls
// back once and removes itself.
#pragma once

#include "engine/Scoped.h"
#include "engine/Text.h"
#include "model/Game.h"

namespace ravel {

enum class TimeForm {
    Words,  ///< "2 min 5 s"
    Clock   ///< "02:05"
};

class Countdown final : public Scoped<> {
public:
    static constexpr Vec2 SIZE{140, 34};

    Countdown(Game& game, Seconds end, Callback onOver = {})
        : Countdown(game, end, TimeForm::Words, std::move(onOver)) {}
    Countdown(Game& game, Seconds end, TimeForm form, Callback onOver = {});

    /// The room that the clock takes, left of the plate.
    static constexpr float CLOCK_ROOM = 36;
    void addClock() { addClock(game_, *this); }
    /// The same beside a plate on which the time stands still.
    static void addClock(Game& game, Group& plate);

    /// The wait was shortened, or has begun anew.
    void setEnd(Seconds end);
    void setColor(Color color) { text_->setStyle(text_->style().colored(color)); }

private:
    /// Answers how much is left.
    Seconds show();
    void update();

    Game& game_;
    Seconds end_;
    const TimeForm form_;
    Callback onOver_;
    Ref<Text> text_;
};

}  // namespace ravel
