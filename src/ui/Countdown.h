// Shows the time until `end`, measured by the game's clock, on a dark background. When the time is
// over, it calls back once and removes itself.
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

    /// Width of the clock icon, left of the background.
    static constexpr float CLOCK_ROOM = 36;
    void addClock() { addClock(game_, *this); }
    /// Adds the same clock icon to a plate that shows a fixed time.
    static void addClock(Game& game, Group& plate);

    /// Call this if the wait was shortened or starts again.
    void setEnd(Seconds end);
    void setColor(Color color) { text_->setStyle(text_->style().colored(color)); }

private:
    /// Updates the text and returns the remaining time.
    Seconds show();
    void update();

    Game& game_;
    Seconds end_;
    const TimeForm form_;
    Callback onOver_;
    Ref<Text> text_;
};

}  // namespace ravel
