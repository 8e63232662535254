// Lets a unit fight for another team, with melee attacks only, until `remove` is called. The status
// effect that charms the unit owns this object. All changes are layers, so other effects can begin
// and end meanwhile.
#pragma once

#include <string>

#include "engine/Geometry.h"
#include "engine/Scope.h"

namespace ravel {

class GameUnit;

struct Taming {
    std::optional<int> team{};  ///< default: a team of its own, so that it fights everybody
    std::optional<int> time{};  ///< in ticks; default: until `remove`
    bool isKill = false;        ///< the unit dies at the end
    bool isCanMove = false;     ///< meanwhile, the unit doesn't count as following a road
    std::string effect = "anim/TotemBall";  ///< animation above its head
    Callback callBack{};                    ///< called when the time is over
};

class TameEnemy {
public:
    TameEnemy(GameUnit& man, Taming how);

    /// Restarts the countdown: the effect ends in `time` ticks.
    void addTime(int time);
    /// Ends the effect without calling `callBack`. Further calls do nothing.
    void remove();

private:
    Vec2 aboveHead() const;
    void stopFights();

    GameUnit& man_;
    Taming how_;
    Scope countdown_;
};

}  // namespace ravel
