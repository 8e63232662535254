// Base class of heroes' skills that are aimed at one enemy on the ground: the most dangerous one
// nearby. The hero turns towards it.
#pragma once

#include "battle/commands/UnitQueries.h"
#include "skills/ActiveSkill.h"

namespace ravel {

class AimedSkill : public ActiveSkill {
protected:
    AimedSkill(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry, {}), range_(entry.get<float>("range")) {}

    /// The enemies among which the target is chosen: those of the ten most dangerous ones within
    /// range that are visible and on the ground. Override this to leave some of them out.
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

    /// When the effect comes, the target may have walked on or died.
    GameUnit* target = nullptr;
    /// Where the target was when the cast began.
    Vec2 aim;

private:
    const float range_;
};

}  // namespace ravel
