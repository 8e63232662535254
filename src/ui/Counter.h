// An icon and a number on a dark plate: lives, coins, waves.
#pragma once

#include "engine/Text.h"

namespace ravel {

class Game;

class Counter : public Group {
public:
    static constexpr Vec2 SIZE{132, 50};

    Counter(Game& game, std::string_view icon, float width = SIZE.x);

    void setText(std::string text) { text_->setText(std::move(text)); }
    const Text& text() const { return *text_; }

private:
    Ref<Text> text_;
};

}  // namespace ravel
