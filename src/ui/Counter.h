// A number with an icon on a dark background, for lives, coins, gems and the like.
#pragma once

#include "ui/AnimTextField.h"

namespace ravel {

class Game;

/// Adds an icon left of a number that is already in `group`.
void addIconBefore(Game& game, Group& group, const Text& number, std::string_view icon,
                   float scale);

class Counter : public Group {
public:
    static constexpr Vec2 SIZE{132, 50};
    /// Positions of the energy and gem counters, relative to the upper right corner of the screen.
    /// Windows use the same positions as the map, so that their counters cover those of the map.
    static constexpr Vec2 ENERGY_PLACE{-296, 36};
    static constexpr Vec2 GEMS_PLACE{-152, 36};

    /// `free` is the width that stays empty right of the number.
    Counter(Game& game, std::string_view icon, float width = SIZE.x, float free = 0);

    void setText(std::string text) { text_->setText(std::move(text)); }
    const Text& text() const { return *text_; }
    /// The text object, for animated numbers. Its value isn't changed by `setText`.
    const Ref<NumberText>& number() const { return text_; }

private:
    Ref<NumberText> text_;
};

}  // namespace ravel
