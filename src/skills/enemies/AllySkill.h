// Base class of skills with which an enemy gives a status effect to its allies nearby. Allies of
// its own type are left out, so that two of them never strengthen each other.
#pragma once

#include "skills/ActiveSkill.h"

namespace ravel {

struct Blessing {
    std::string_view cast;
    CastData data{};
    bool isForOwnKindOnly = true;
    int minAllies = 1;  ///< fewest allies for whom it is cast
};

class AllySkill : public ActiveSkill {
protected:
    AllySkill(GameUnit& man, const Record& entry, const Blessing& blessing,
              const std::string& sound = "")
        : ActiveSkill(
              man, entry,
              {.reloading = 240, .attackTime = 20, .sound = sound, .cancel = Cancel::StopsSound}),
          blessing_(blessing) {}

private:
    bool hasTarget() final;
    bool doAttack() final;
    std::vector<GameUnit*> allies() const;

    const Blessing blessing_;
};

}  // namespace ravel
