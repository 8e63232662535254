// Base class of skills with several steps: a charge, a leap, a meal. The cast ends with the last
// step.
#pragma once

#include "engine/Task.h"
#include "skills/ActiveSkill.h"

namespace ravel {

class CourseSkill : public ActiveSkill {
protected:
    using ActiveSkill::ActiveSkill;

    /// The steps. The task starts together with the clip; if the effect is dropped, it stops at its
    /// next `co_await`.
    virtual Task course() = 0;

private:
    void onStart() final { course_ = pending.start(course()); }
    bool isOver() final { return !course_.isActive(); }
    bool doAttack() final { return true; }

    Handle course_;
};

}  // namespace ravel
