// A unit's change of sides: from the making of this until `remove`, it fights hand to hand for
// another team. The status effect that charms it owns this; it works in layers, so other effects
// may come and go meanwhile.
#pragma once

#include <string>

#include "engine/Geometry.h"
#include "engine/Scope.h"

namespace ravel {

class GameUnit;

struct Taming {
    std::optional<int> team{};              ///< none: one of its own, so it fights everybody
    std::optional<int> time{};              ///< ticks; none: until it is removed
    bool isKill = false;                    ///< it dies at the end
    bool isCanMove = false;                 ///< it no longer counts as walking a road
    std::string effect = "anim/TotemBall";  ///< goes round above its head
    Callback callBack{};                    ///< when the time has run out
};

class TameEnemy {
public:
    TameEnemy(GameUnit& man, Taming how);

    /// It ends `time` ticks from now.
    void addTime(int time);
    /// Ends it, once, and without `callBack`.
    void remove();

private:
    Vec2 aboveHead() const;
    void stopFights();

    GameUnit& man_;
    Taming how_;
    Scope countdown_;
};

}  // namespace ravel
