/*
 * Chooses the friendly units within 200 that may get the blessing. hasTarget only counts them and
 * doAttack searches again, so the effect goes to those who are near at that moment.
 */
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
    // The test on type also drops the caster itself. With isForOwnKindOnly, what remains are units
    // of the same unitType but of another type.
    std::erase_if(units, [this](const GameUnit* unit) {
        const bool wouldBlessBack = unit->type == man.type;  // it has this skill, too
        const bool needsNoHelp = unit->type == ORC_BOSS;
        const bool isOwnKind = unit->unitType == man.unitType;
        const bool isExcludedKind = blessing_.isForOwnKindOnly && !isOwnKind;
        return wouldBlessBack || needsNoHelp || isExcludedKind;
    });
    return units;
}

bool AllySkill::hasTarget() { return std::ssize(allies()) >= blessing_.minAllies; }

bool AllySkill::doAttack() {
    for (GameUnit* unit : allies()) unit->addCast(blessing_.cast, blessing_.data);
    return true;
}

}  // namespace ravel
