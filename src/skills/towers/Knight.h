// The skills of the knights' line.
#pragma once

#include "skills/ActiveSkill.h"

namespace ravel {

/// After a swing, a blow with the shield that stuns.
class KnightStunSpell final : public ActiveSkill {
public:
    KnightStunSpell(GameUnit& man, const Record& entry);

private:
    bool doAttack() override;

    double damage_;
    int time_;
};

/// When enemies are near, he and the friends around him are proof against blows for a while.
class KnightArmorSpell final : public ActiveSkill {
public:
    KnightArmorSpell(GameUnit& man, const Record& entry);

private:
    bool hasTarget() override;
    bool doAttack() override;

    float range_;
    int time_;
};

}  // namespace ravel
