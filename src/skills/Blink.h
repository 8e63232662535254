// How a fighter strikes where he doesn't stand: he vanishes in a puff of dust, hits whomever he has
// chosen, and is back in his place. The skill that owns this times the steps.
#pragma once

#include <string_view>

#include "engine/Geometry.h"

namespace ravel {

class GameUnit;

class Blink {
public:
    explicit Blink(GameUnit& man) : man_(man) {}

    bool isAway() const { return isAway_; }
    /// Remembers where he stands. The dust comes there at once, and again before he is back.
    void vanish();
    void showDust() const;
    /// He begins a blow there, facing either way. Answers how many frames its clip has.
    int appear(Vec2 place, std::string_view clip);
    /// His blow lands; a head that it finishes comes off, which `pays` the victim's coins once
    /// more.
    void hit(GameUnit& victim, double damage, bool pays = false) const;
    /// Harmless if he is there.
    void comeBack();
    /// He has been sent elsewhere, and sets out from where he is.
    void stayAway() { isAway_ = false; }

private:
    GameUnit& man_;
    Vec2 place_;
    int facing_ = 1;
    bool isAway_ = false;
};

}  // namespace ravel
