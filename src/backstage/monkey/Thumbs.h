// Two restless thumbs on a phone that is never held still: they tap and drag whatever looks as if
// it could be touched, press the back key, and turn away from the game and back to it. All they do
// follows from their `Random`.
#pragma once

#include <array>
#include <optional>

#include "backstage/Thumb.h"

namespace ravel {

class Game;

class Thumbs {
public:
    explicit Thumbs(Random& dice) : dice_(dice) {}

    /// One frame's worth of whims.
    void play(Game& game);
    /// The program that they were on is gone.
    void forget() { fingers_ = {}; }

    /// How often one of them has come down.
    long touches() const { return touches_; }

private:
    struct Finger {
        std::optional<ThumbTap> tap;  ///< while it is down
        Vec2 dragged;                 ///< that it drags something meanwhile
        int frame = 0;
    };

    void putDown(Game& game, int id);
    void move(Game& game, int id);
    Vec2 pickTarget(const Game& game);

    Random& dice_;
    std::array<Finger, 2> fingers_;
    long touches_ = 0;
};

}  // namespace ravel
