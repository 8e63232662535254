// States in which a unit waits, is stunned or celebrates.
#include "battle/ai/Executors.h"
#include "battle/ai/StateKinds.h"
#include "battle/units/GameUnit.h"
#include "services/constants/Clips.h"

namespace ravel {
namespace {

constexpr int SECOND = 30;  // in ticks

// The clip has to be set first, because the second action waits for the end of the clip that is
// playing.
std::vector<Action> fidget(GameUnit& man) {
    return {ActChangeSkin(man, ANIM_WAIT), ActWaitEndAnimation(man)};
}

/// Walks a few steps to one side of the unit's post.
std::vector<Action> stroll(GameUnit& man, int least, int most) {
    Random& random = man.battle.random;
    // The sign picks the side: with -1, `least` 20 and `most` 30, the goal is 20 to 30 to the
    // left. It is measured from the post and not from the unit's position, so that repeated
    // strolls don't add up and lead the unit away.
    const auto side = static_cast<float>(random.sign());
    const Vec2 offset{side * random.offset(least, most), random.offset(-5, 5)};
    return {ActMoveCommand(man, man.pointToStay + offset), ActWait(10)};
}

/// Every few seconds, a waiting soldier plays a waiting animation or, with `mayStroll`, walks a few
/// steps.
class BoredState final : public UnitState {
public:
    BoredState(GameUnit& man, bool mayStroll)
        : UnitState(man), mayStroll_(mayStroll), pause_(SECOND * man.battle.random.integer(4, 8)) {}

    bool isSelect() override {
        // Counts the calls of this method, so the pause only goes on while the state is being
        // asked. With a pause of 120, the 121st call returns true, and so do later ones until
        // `execute` resets the timer.
        ++timer_;
        return timer_ > pause_;
    }
    State execute() override {
        Random& random = man.battle.random;
        timer_ = 0;
        pause_ = SECOND * random.integer(6, 10);
        // Without `mayStroll_`, the chance isn't even drawn, so no random number is used up.
        const bool isStaying = !mayStroll_ || random.chance(0.5);
        return {ifDead(man), isStaying ? fidget(man) : stroll(man, 20, 30)};
    }

private:
    bool mayStroll_;
    int pause_;
    int timer_ = 0;
};

std::shared_ptr<StateFactory> MoveSomeWState(GameUnit& man) {
    // Decided once, when the unit's states are created. A later change of auto-fight doesn't
    // replace the state.
    const bool isHunter = man.data.isHaveSecondAttack && man.battle.game.roster.isAutoFight();
    return isHunter ? MoveDistTargetState(man) : makeState<BoredState, true>(man);
}

/// Only walks, less often and not as far.
class MoveSomeState final : public UnitState {
public:
    using UnitState::UnitState;

    bool isSelect() override {
        ++timer_;
        return timer_ > pause_;
    }
    State execute() override {
        timer_ = 0;
        return {ifDead(man), stroll(man, 13, 20)};
    }

private:
    // Between 300 and 360 ticks. Unlike in `BoredState`, it is drawn once and then kept for all
    // walks. The initializer may use `man` because the base class is constructed before this
    // field.
    int pause_ = 2 * SECOND * man.battle.random.integer(5, 6);
    int timer_ = 0;
};

/// A whole guard duty in one state: the unit walks to its post, looks out for enemies, and takes a
/// step aside.
class WaitState final : public UnitState {
public:
    using UnitState::UnitState;

    // Needs no timer, because the waiting is part of the actions below.
    bool isSelect() override { return true; }
    State execute() override {
        Random& random = man.battle.random;
        // Ends when the long wait of 240 to 300 ticks is over; the inner round only ends with the
        // unit's death. Until then, the round searches for a target about once a second. The
        // actions are built anew in each `execute`, so their counters start from the beginning.
        const Action lookOut = MultiExecutor(
            {ActWait(SECOND * random.integer(8, 10)),
             LineRoundExecutor({ActWait(29), ActFindTargetForMelle(man)}, ifDead(man))});
        const Vec2 aside{random.offset(-10, 10), random.offset(-5, 5)};
        return {ifDead(man),
                {ActFindTargetForMelle(man), ActChangeSkin(man, man.anim_run),
                 ActDoMoveTo(man, man.pointToStay), ActChangeSkin(man, man.anim_stay), lookOut,
                 ActChangeSkin(man, man.anim_run), ActDoMoveTo(man, man.pointToStay + aside),
                 ActChangeSkin(man, man.anim_stay), ActWait(10)}};
    }
};

constexpr StateKind KINDS[]{
    {"MoveSomeWState", MoveSomeWState},       {"MoveSomeWhereState", makeState<BoredState, true>},
    {"WState", makeState<BoredState, false>}, {"MoveSomeState", makeState<MoveSomeState>},
    {"WaitState", makeState<WaitState>},
};

}  // namespace

std::span<const StateKind> idleStates() { return KINDS; }

UrgentState StunState(GameUnit& man, int time) {
    return makeUrgentState([&man, time] {
        const Action letGo = act([&man] {
            man.currentTarget = nullptr;
            man.isInMeleBattle = false;
            man.loadSkin(man.anim_stay.get());
        });
        // The opponent is captured while the state is being built, before `letGo` runs and clears
        // `currentTarget`. Captured any later, he would be lost.
        const Action turnBack = act([&man, opponent = man.currentTarget] {
            // During the stun, the opponent may have turned to another unit. Then the fight isn't
            // resumed.
            const bool isStillFought = opponent && opponent->currentTarget == &man;
            if (!isStillFought) return;
            const Action drawIntoFight = ActCallToBattle(*opponent, man);
            drawIntoFight();
        });
        return State(ifDead(man), {letGo, ActWait(time), turnBack});
    });
}

UrgentState StayState(int time) {
    // There is no condition that could end the state early, so it lasts until the wait is over.
    return makeUrgentState([time] { return State(nullptr, {ActWait(time)}); });
}

UrgentState DoState(std::vector<Action> actions) {
    // Each state gets a copy of the actions, so the stored ones keep their initial counters and
    // positions.
    return makeUrgentState([actions = std::move(actions)] { return State(nullptr, actions); });
}

UrgentState WinState(GameUnit& man) {
    return makeUrgentState(
        [&man] { return State(ifDead(man), {LineRoundExecutor(fidget(man), ifDead(man))}); });
}

UrgentState GiveFiveState(GameUnit& man, GameUnit& partner) {
    return makeUrgentState([&man, &partner] {
        // The unit lets go of its target before it walks, and turns to the partner only after
        // arriving, so that the clip starts in the right direction.
        return State(ifDead(man), {ActFreeFromTarget(man), ActChangeSkin(man, man.anim_run),
                                   ActMoveToEnemy(man, partner, {.dist = 5, .reach = 40}),
                                   ActRotateToPoint(man, partner), ActChangeSkin(man, "give5"),
                                   ActWaitEndAnimation(man)});
    });
}

}  // namespace ravel
