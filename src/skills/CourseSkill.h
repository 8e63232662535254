// A skill that takes its unit through several steps: a charge, a leap, a meal. It is over when the
// last of them is.
#pragma once

#include "engine/Task.h"
#include "skills/ActiveSkill.h"

namespace ravel {

class CourseSkill : public ActiveSkill {
protected:
    using ActiveSkill::ActiveSkill;

    /// Begins together with the clip. Whatever drops the skill's effect ends it at its next wait.
    virtual Task course() = 0;

private:
    void onStart() final { course_ = pending.start(course()); }
    bool isOver() final { return !course_.isActive(); }
    bool doAttack() final { return true; }

    Handle course_;
};

}  // namespace ravel
