// Base class of skills that are triggered once, by the hit that kills their unit. Later steps
// belong in the battle's scope. The dead unit's position, road, team and wave can still be read.
#pragma once

#include "battle/units/GameUnit.h"

namespace ravel {

class DeathSkill : public Spell {
public:
    using Spell::Spell;

    double haveDamage(const Hit& hit) final {
        const bool isDeadly = man.hp <= hit.damage;
        if (isDeadly && !isTriggered_) {
            isTriggered_ = true;
            onKilled(hit);
        }
        return hit.damage;
    }

protected:
    virtual void onKilled(const Hit& hit) = 0;

private:
    bool isTriggered_ = false;
};

}  // namespace ravel
