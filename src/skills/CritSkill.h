// Some hits are followed by a second, heavier one. Ninjas, elves and a hero have this skill, each
// under a different name.
#pragma once

#include "battle/commands/AddBlood.h"
#include "battle/units/GameUnit.h"

namespace ravel {

class CritSkill final : public Spell {
public:
    CritSkill(GameUnit& man, const Record& entry)
        : Spell(man),
          chance_(entry.get("chance", 0.1 + 0.05 * entry.get("level", 1))),
          crit_(entry.get("crit", 1 + 0.5 * entry.get("level", 1))) {}

    /// The second hit doesn't go through `man.setDamage`, because that would trigger this skill
    /// again.
    void setDamage(GameUnit& target, const Hit& /*hit*/) override {
        if (!man.battle.random.chance(chance_)) return;
        for (int i = 0; i < 3; ++i) addBlood(target, man, 1);
        target.haveDemage(
            {.damage = man.getDemage() * crit_, .damageType = man.damageType, .dealer = &man});
    }

private:
    const double chance_, crit_;
};

}  // namespace ravel
