// An icon and a number on a dark plate: lives, coins, waves.
#pragma once

#include "ui/AnimTextField.h"

namespace ravel {

class Game;

/// An icon just before a number that stands in `group` already.
void addIconBefore(Game& game, Group& group, const Text& number, std::string_view icon,
                   float scale);

class Counter : public Group {
public:
    static constexpr Vec2 SIZE{132, 50};
    /// From the upper right corner. A window shows them where the map does, and so covers those.
    static constexpr Vec2 ENERGY_PLACE{-296, 36};
    static constexpr Vec2 GEMS_PLACE{-152, 36};

    /// `free` units stay clear to the right of the number.
    Counter(Game& game, std::string_view icon, float width = SIZE.x, float free = 0);

    void setText(std::string text) { text_->setText(std::move(text)); }
    const Text& text() const { return *text_; }
    /// For a number that runs up and down. It doesn't know what `setText` has written.
    const Ref<NumberText>& number() const { return text_; }

private:
    Ref<NumberText> text_;
};

}  // namespace ravel
