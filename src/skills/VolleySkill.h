// Some shots are followed by one at each of several enemies around the target. Dark elves and
// shamans have this skill, under different names.
#pragma once

#include "battle/ai/AttackCommands.h"
#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"
#include "services/constants/Clips.h"

namespace ravel {

class VolleySkill final : public Spell {
public:
    VolleySkill(GameUnit& man, const Record& entry)
        : Spell(man),
          reloading_(entry.get("reloading", -1)),
          count_(entry.get("count", 3)),
          chance_(entry.get("chance", 1.0)),
          shot_(distAttackOf(man)),
          pending_(man.battle.scope) {}

    void update() override { ++counter_; }
    void changeAnim(std::string_view clip) override {
        if (clip != ANIM_ATTACK2 || counter_ <= reloading_) return;
        if (!man.battle.random.chance(chance_)) return;
        pending_.after(ticks(man.timeToAttack), [this] { shoot(); });
    }
    void cancel() override { pending_.clear(); }

private:
    void shoot() {
        counter_ = 0;
        if (!man.currentTarget) return;
        std::vector<GameUnit*> units =
            findUnits(man.battle, {.centre = man.currentTarget->position(),
                                   .radius = 150,
                                   .team = man.team,
                                   .order = UnitOrder::Shuffled,
                                   .count = count_});
        if (units.empty()) return;
        // The target itself gets the normal shot, so it is removed from the list. If it isn't in
        // the list, the last unit is removed instead.
        const auto target = std::ranges::find(units, man.currentTarget);
        const bool isListed = target != units.end();
        units.erase(isListed ? target : units.end() - 1);
        for (GameUnit* unit : units) shot_.execute(man, unit);
        if (units.size() > 1) man.battle.playSound("darkelf_mass_shot");
    }

    const int reloading_, count_;
    const double chance_;
    const AttackCommand shot_;
    Scope pending_;
    int counter_ = 0;
};

}  // namespace ravel
