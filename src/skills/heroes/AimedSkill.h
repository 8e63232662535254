// A cast at one enemy on the ground: of those near a hero the one who is the greatest danger. The
// hero turns to him.
#pragma once

#include "battle/commands/UnitQueries.h"
#include "skills/ActiveSkill.h"

namespace ravel {

class AimedSkill : public ActiveSkill {
protected:
    AimedSkill(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry, {}), range_(entry.get<float>("range")) {}

    /// What he may aim at, among the ten worst.
    virtual UnitQuery targets() const {
        UnitQuery query = groundEnemies(man, range_, 10);
        query.order = UnitOrder::Danger;
        query.noInvisible = true;
        return query;
    }
    bool hasTarget() final {
        target = findUnit(man.battle, targets());
        return target != nullptr;
    }
    void onStart() final {
        aim = target->position();
        man.rotateTo(aim);
    }

    /// He may have walked on, or died, when the effect comes.
    GameUnit* target = nullptr;
    /// Where he was as the cast began.
    Vec2 aim;

private:
    const float range_;
};

}  // namespace ravel
