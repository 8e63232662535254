// A skill that is set off, once, by the blow that kills its unit. What it does later it starts in
// the battle's scope; the unit's place, road, team and wave stay readable.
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
