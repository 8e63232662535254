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
    /// Remembers where the fighter stands, and shows a puff of dust there. He only moves with
    /// `appear`.
    void vanish();
    /// Shows dust at that place again. To be called shortly before the fighter returns.
    void showDust() const;
    /// Moves the fighter there, facing a random side, and starts the clip of his blow. Returns the
    /// number of its frames.
    int appear(Vec2 place, std::string_view clip);
    /// Hits the victim. A blow that kills it also takes its head off; with `paysTwice` the player
    /// then gets its coins a second time.
    void hit(GameUnit& victim, double damage, bool paysTwice = false) const;
    /// Returns the fighter to his old place. Does nothing if he is there.
    void comeBack();
    /// Called when an order sends the fighter elsewhere: he sets out from where he is, and won't
    /// return.
    void stayAway() { isAway_ = false; }

private:
    GameUnit& man_;
    Vec2 home_;
    int facing_ = 1;
    bool isAway_ = false;
};

}  // namespace ravel
