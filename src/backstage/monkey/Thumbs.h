// Two thumbs that play the game at random: they tap and drag whatever looks touchable, press the
// back key, and suspend and resume the game. With the same `Random` they do the same again.
#pragma once

#include <array>
#include <optional>

#include "backstage/Thumb.h"

namespace ravel {

class Game;

class Thumbs {
public:
    explicit Thumbs(Random& dice) : dice_(dice) {}

    /// Lets both thumbs act for one frame.
    void play(Game& game);
    /// Call this after the game was restarted. Lifts the fingers without reporting this to the new
    /// game, which knows of no touches.
    void forget() { fingers_ = {}; }

    /// How often a finger has touched the screen.
    long touches() const { return touches_; }

private:
    struct Finger {
        std::optional<ThumbTap> tap;  ///< empty while the finger is up
        Vec2 dragged;                 ///< how far the finger drags during its tap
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
