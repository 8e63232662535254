#include "skills/towers/Knight.h"

#include "battle/commands/Impacts.h"
#include "battle/commands/UnitQueries.h"
#include "services/constants/Clips.h"

namespace ravel {

KnightStunSpell::KnightStunSpell(GameUnit& man, const Record& entry)
    : ActiveSkill(man, entry,
                  {.reloading = 300,
                   .castAnim = std::string(ANIM_CAST3),
                   .attackTime = 12,
                   .isAfterSwing = true}),
      damage_(entry.find("damage") ? entry.get<double>("damage") : man.getDemage()),
      time_(entry.get("time", 150)) {}

bool KnightStunSpell::doAttack() {
    GameUnit* target = man.currentTarget;
    if (!target || target->isDead) return false;
    target->addCast("Stun", {.time = time_});
    man.setDamage(*target, {.damage = damage_});
    return true;
}

KnightArmorSpell::KnightArmorSpell(GameUnit& man, const Record& entry)
    : ActiveSkill(man, entry, {.cancel = Cancel::Restarts}),
      range_(entry.get<float>("range")),
      time_(entry.get<int>("time")) {}

bool KnightArmorSpell::hasTarget() {
    const UnitQuery onTheGround{.centre = man.position(),
                                .radius = range_,
                                .team = man.team,
                                .count = 10,
                                .noFlying = true,
                                .noSpirits = true};
    return !findUnits(man.battle, onTheGround).empty();
}

bool KnightArmorSpell::doAttack() {
    createFlash(man.battle, man.position(), {.scale = 2, .color = {1, 1, 0}});
    const UnitQuery friends{.centre = man.position(),
                            .radius = range_,
                            .team = man.team,
                            .isFriend = true,
                            .order = UnitOrder::Shuffled,
                            .count = 100};
    for (GameUnit* unit : findUnits(man.battle, friends))
        unit->addCast("AddProtection", {.time = time_});
    return true;
}

}  // namespace ravel
