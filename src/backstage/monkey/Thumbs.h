// Two restless thumbs that play at random: they tap and drag whatever looks touchable, press the
// back key, and suspend and resume the game. The same `Random` repeats all that they do.
#pragma once

#include <array>
#include <optional>

#include "backstage/Thumb.h"

namespace ravel {

class Game;

class Thumbs {
public:
    explicit Thumbs(Random& dice) : dice_(dice) {}

    /// Plays one frame.
    void play(Game& game);
    /// Call this after a restart: lifts the fingers without telling the program.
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
