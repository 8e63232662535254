#include "battle/ai/AttackCommands.h"

#include "battle/ai/Actions.h"
#include "battle/commands/AddBlood.h"
#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"

namespace ravel {
namespace {

using Strike = AttackCommand::Strike;

/// Every blow is rolled anew, whatever damage it is given.
Strike AtMelle(const Record& /*record*/) {
    return [](GameUnit& man, GameUnit* target, double /*damage*/) {
        if (!target) return;
        addBlood(*target, man);
        man.setDamage(*target);
    };
}

Strike AtMelleSplash(const Record& record) {
    return [range = record.get("range", 100.F)](GameUnit& man, GameUnit*, double damage) {
        bigBumCommand(
            man.battle,
            {.centre = man.firePoint(), .radius = range, .team = man.team, .isHarts = false},
            [&](GameUnit& enemy) {
                addBlood(enemy, man);
                man.setDamage(enemy, {.damage = damage});
            });
    };
}

struct Kind {
    std::string_view name;
    Strike (*read)(const Record&);
};
constexpr Kind KINDS[]{
    {"AtMelle", AtMelle},
    {"AtMelleSplash", AtMelleSplash},
};

}  // namespace

AttackCommand::AttackCommand(Record record)
    : sound(record.maybe<std::string>("sound")), soundTime(record.get("soundTime", 0)) {
    const Kind* kind = std::ranges::find(KINDS, record.get<std::string>("command"), &Kind::name);
    if (kind == std::end(KINDS)) {
        strike_ = AtMelle(record);
        return;
    }
    strike_ = kind->read(record);
    record.done();
}

void AttackCommand::execute(GameUnit& man, GameUnit* target, std::optional<double> damage) const {
    strike_(man, target ? target : man.currentTarget, damage ? *damage : man.getDemage());
}

Action ActAttack(GameUnit& man, const AttackCommand& command, GameUnit* target) {
    return act([&man, &command, target, damage = std::optional<double>()]() mutable {
        if (!target) target = man.currentTarget;
        if (!damage) damage = man.getDemage();
        command.execute(man, target, damage);
    });
}

}  // namespace ravel
