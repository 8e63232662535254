// Base class of skills that are triggered once, by the hit that kills their unit. Later steps
// belong in the battle's scope. The dead unit's position, road, team and wave can still be read.
#pragma once

#include "battle/units/GameUnit.h"

namespace ravel {

class DeathSkill : public Spell {
public:
    using Spell::Spell;

    double haveDamage(const Hit& hit) final {
        if (man.hp <= hit.damage && !std::exchange(isDone_, true)) onKilled(hit);
        return hit.damage;
    }

protected:
    virtual void onKilled(const Hit& hit) = 0;

private:
    bool isDone_ = false;
};

}  // namespace ravel
