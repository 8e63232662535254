// What most skills that are cast have in common: they reload, wait for a target, play a clip, and
// take effect some ticks into it. Such a skill is its `Rules`, its `hasTarget` and its `doAttack`.
#pragma once

#include "battle/ai/AIManager.h"
#include "battle/units/GameUnit.h"
#include "services/constants/Clips.h"

namespace ravel {

class ActiveSkill : public Spell {
public:
    /// Where its count of ticks begins; it is ready when that exceeds the reload.
    enum class FirstCount {
        Drawn,  ///< from 1 to half the reload, so that units of one type don't cast together
        DrawnRoundedUp,  ///< the same, with that half rounded up
        Full,            ///< at the reload: it is ready at once
        Zero,            ///< a whole reload comes first
    };
    /// When the count goes back to 0.
    enum class Restart { AtEffect, AtStart, AtEnd };
    /// What an order does to a cast.
    enum class Cancel {
        KeepsCount,  ///< the effect is dropped, and it is ready again at once
        Restarts,    ///< the effect is dropped, and a whole reload follows
        StopsSound,  ///< the effect still comes, but nothing more is heard of the cast
        Nothing,
    };

    /// An entry's `reloading`, `castAnim`, `attackTime` and `sound` go before these.
    struct Rules {
        int reloading = 0;
        std::string castAnim{ANIM_CAST};  ///< empty: it costs the unit no time
        int attackTime = 0;
        std::string sound{};
        FirstCount firstCount = FirstCount::Drawn;
        Restart restart = Restart::AtEffect;
        Cancel cancel = Cancel::KeepsCount;
        /// Else an effect that is pending at the unit's death still comes.
        bool isDroppedWithUnit = false;
        /// It looks for its target only as a melee swing begins, and is cast when that is over.
        bool isAfterSwing = false;
        /// Once it has found a target it is cast at the next chance, even if the target has gone.
        bool isStubborn = false;
        /// The unit's tower does it, so a warrior who replaces another waits for its rest as well.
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
    /// Asked only when `isReloaded` holds.
    virtual bool hasTarget() { return true; }
    /// The effect; it looks for its targets anew. Answers false if it came to nothing and the skill
    /// is to stay ready.
    virtual bool doAttack() = 0;
    /// For a skill with more steps than one: it starts them in `pending`, and says when they are
    /// over. The others end with their clip.
    virtual void onStart() {}
    virtual bool isOver() { return clipEnded_(); }

    const Rules rules;
    int counter;
    /// Cleared when the effect is dropped.
    Scope pending;

private:
    bool isReady();
    void start();
    void stopSound();

    bool isArmed_ = false;
    Action clipEnded_;
    Handle effect_;
    Audio::Channel channel_ = Audio::NONE;
};

}  // namespace ravel
