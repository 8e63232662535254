// Lets a fighter strike somewhere else: he vanishes in a puff of dust, appears beside his victim,
// hits it, and returns. The skill that owns this object times the steps.
#pragma once

#include <string_view>

#include "engine/Geometry.h"

namespace ravel {

class GameUnit;

class Blink {
public:
    explicit Blink(GameUnit& man) : man_(man) {}

    bool isAway() const { return isAway_; }
    /// Shows a puff of dust at the fighter's place and remembers this place. He only moves when
    /// `appear` is called.
    void vanish();
    /// Shows dust at the place where the fighter has vanished. Must be called shortly before he
    /// returns.
    void showDust() const;
    /// Moves the fighter to `place`, facing a random side, and starts the clip of his blow. Returns
    /// the number of frames of this clip.
    int appear(Vec2 place, std::string_view clip);
    /// Hits the victim. If this kills the victim, it also loses its head; with `paysTwice` the
    /// player then gets its coins a second time.
    void hit(GameUnit& victim, double damage, bool paysTwice = false) const;
    /// Returns the fighter to the place where he has vanished. Does nothing if he is there already.
    void comeBack();
    /// Called when an order sends the fighter elsewhere: he then starts from where he is, and
    /// `comeBack` does nothing.
    void stayAway() { isAway_ = false; }

private:
    GameUnit& man_;
    Vec2 home_;
    int facing_ = 1;
    bool isAway_ = false;
};

}  // namespace ravel
