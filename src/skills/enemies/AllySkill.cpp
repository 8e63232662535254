#include "skills/enemies/AllySkill.h"

#include "battle/commands/UnitQueries.h"

namespace ravel {

std::vector<GameUnit*> AllySkill::allies() const {
    constexpr int ORC_BOSS = 53;  // strong enough without help
    std::vector<GameUnit*> units = findUnits(man.battle, {.centre = man.position(),
                                                          .radius = 200,
                                                          .team = man.team,
                                                          .isFriend = true,
                                                          .count = 100});
    std::erase_if(units, [this](const GameUnit* unit) {
        const bool isOwnKind = unit->unitType == man.unitType;
        return unit->type == man.type || unit->type == ORC_BOSS ||
               (blessing_.isForOwnKindOnly && !isOwnKind);
    });
    return units;
}

bool AllySkill::hasTarget() { return std::ssize(allies()) >= blessing_.minAllies; }

bool AllySkill::doAttack() {
    for (GameUnit* unit : allies()) unit->addCast(blessing_.cast, blessing_.data);
    return true;
}

}  // namespace ravel
