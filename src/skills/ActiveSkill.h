// Base class of most skills that are cast: such a skill reloads, waits for a target, plays a clip,
// and takes effect some ticks after the clip has begun. A subclass provides its `Rules`,
// `hasTarget` and `doAttack`.
#pragma once

#include "battle/ai/AIManager.h"
#include "battle/units/GameUnit.h"
#include "services/constants/Clips.h"

namespace ravel {

class ActiveSkill : public Spell {
public:
    /// Start value of `counter`, which counts ticks. The skill is ready once `counter` exceeds the
    /// reload time.
    enum class FirstCount {
        Random,  ///< random, up to half of the reload time, so that equal units don't cast together
        RandomRoundedUp,  ///< like `Random`, but half of the reload time is rounded up
        Reloaded,         ///< the whole reload time: the skill is ready at once
        Zero,             ///< the skill first has to reload completely
    };
    /// When `counter` is set back to 0.
    enum class Restart { AtEffect, AtStart, AtEnd };
    /// What happens to a cast when the unit gets an order or is stunned.
    enum class Cancel {
        KeepsCount,  ///< the effect is dropped; the skill is usually ready again
        Restarts,    ///< the effect is dropped, and the skill has to reload completely
        StopsSound,  ///< the sound stops, but the effect still comes
        Nothing,
    };

    /// The settings of a skill, which its class provides. The skill's entry in the data may replace
    /// `reloading`, `castAnim`, `attackTime` and `sound`.
    struct Rules {
        int reloading = 0;
        std::string castAnim{ANIM_CAST};  ///< empty: casting takes the unit no time
        int attackTime = 0;
        std::string sound{};
        FirstCount firstCount = FirstCount::Random;
        Restart restart = Restart::AtEffect;
        Cancel cancel = Cancel::KeepsCount;
        /// The unit's death cancels an effect that is still to come. Otherwise the effect comes
        /// anyway.
        bool isDroppedWithUnit = false;
        /// The skill looks for a target only when a melee swing begins, and is cast after the
        /// swing.
        bool isAfterSwing = false;
        /// Once the skill has found a target, it will be cast even if the target is gone by then.
        bool isStubborn = false;
        /// The unit's tower counts the reload time, so a warrior who replaces another has to wait
        /// for what is left of it.
        bool isOfTower = false;
    };

    void update() override { ++counter; }
    bool isSelect() final;
    bool execute() final;
    void cancel() override;
    void changeAnim(std::string_view clip) override;
    void remove() override;

protected:
    ActiveSkill(GameUnit& man, const Record& entry, Rules defaults);

    virtual bool isReloaded() const { return counter > rules.reloading; }
    /// Only called when the skill has reloaded.
    virtual bool hasTarget() { return true; }
    /// Applies the effect. Returns false if nothing has happened and the skill should stay ready.
    virtual bool doAttack() = 0;
    /// Called when the cast begins. A skill with several steps starts them in `pending`, and
    /// overrides `isOver`; other casts end with their clip.
    virtual void onStart() {}
    virtual bool isOver() { return isClipOver_(); }

    const Rules rules;
    int counter;
    /// Owns the timers of the cast. Cleared when the effect is dropped.
    Scope pending;

private:
    bool isReady();
    void start();
    void stopSound();

    bool wantsToCast_ = false;
    Action isClipOver_;
    Handle effect_;
    Audio::Channel channel_ = Audio::NONE;
};

}  // namespace ravel
