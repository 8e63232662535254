// States in which a unit walks along its road, back to its post, or to a given point.
#include "battle/ai/Executors.h"
#include "battle/ai/StateKinds.h"
#include "battle/units/GameUnit.h"
#include "engine/ScreenGeometry.h"

namespace ravel {
namespace {

// Follows the road to its end. A fight ends the state, and the next `execute` works out from the
// unit's position where to resume.
class MoveLineState final : public UnitState {
public:
    explicit MoveLineState(GameUnit& man) : UnitState(man) {
        // A unit that was already given a road keeps it; otherwise it takes one according to its
        // position.
        if (man.pointToGo) return;
        man.pointToGo = man.battle.way.getClosedWay(man.position()).way;
        man.infoData.line = man.pointToGo->line();
    }

    bool isSelect() override { return man.isIdle(); }
    State execute() override {
        constexpr int LOOKS_AHEAD = 2;
        const int here = man.pointToGo->resume(man.position(), man.currentPoint);
        // With `here` = 4 and a road of size 10, the walk goes from point 6 to 10. With `here` =
        // 9, `first` would be 11, so the walk is left out and only `ActMonsterPass` remains.
        const int first = here + LOOKS_AHEAD;
        const int last = man.pointToGo->size();
        std::vector<Action> actions{ActFreeFromTarget(man), ActChangeSkin(man, man.anim_run)};
        if (first <= last) actions.push_back(ActDoMoveToWayPoint(man, first, last));
        actions.push_back(ActMonsterPass(man));
        // Captures the unit itself instead of `this`, so the condition doesn't depend on the
        // lifetime of this factory.
        return {[&man = man] { return man.isDead || man.isInMeleBattle; }, std::move(actions)};
    }
};

/// Walks along the road and stops for nobody.
class BotMoveState final : public UnitState {
public:
    using UnitState::UnitState;

    // Unlike `MoveLineState`, this state doesn't look for a road, so it is only chosen if the unit
    // has one.
    bool isSelect() override { return man.pointToGo.has_value(); }
    State execute() override {
        return {ifDead(man),
                {ActChangeSkin(man, man.anim_run), ActBotMove(man), ActMonsterPass(man)}};
    }
};

/// A unit walks back to its post. If the post is inside or behind a wall, the nearest point that
/// the unit can reach is enough. Otherwise it would start to walk again and again, and never look
/// for enemies.
class MoveStayPointState final : public UnitState {
public:
    using UnitState::UnitState;

    bool isSelect() override {
        const bool isAtPost = ifIsOnPoint(man, man.pointToStay);
        // `reachable_` only counts for the post for which it was computed. After a new order,
        // `pointToStay` differs from `post_` and the unit walks again. Before the first walk
        // `post_` is empty, so `reachable_` isn't read.
        const bool isNextToPost = post_ == man.pointToStay && ifIsOnPoint(man, reachable_);
        return !isAtPost && !isNextToPost;
    }
    State execute() override {
        // Both fields have to change together, or `isSelect` would compare the unit with the end
        // of an older walk.
        post_ = man.pointToStay;
        reachable_ = endOfWalk(man, man.pointToStay);
        return {ifDead(man), {ActMoveCommand(man, man.pointToStay, {.isAgresiv = true})}};
    }

private:
    std::optional<Vec2> post_;  // the post to which `reachable_` belongs
    Vec2 reachable_;
};

/// Walks to random points on the whole field.
class MoveZombieState final : public UnitState {
public:
    using UnitState::UnitState;

    bool isSelect() override {
        ++timer_;
        return timer_ > pause_;
    }
    State execute() override {
        Random& random = man.battle.random;
        timer_ = 0;
        // Between 61 and 210 calls of `isSelect`.
        pause_ = 60 + random.integer(1, 150);
        const Vec2 anywhere{random.offset(1, static_cast<int>(GW)),
                            random.offset(1, static_cast<int>(GH))};
        // If the search finds no empty point, the random point itself is the goal.
        const Vec2 goal = man.battle.pathFinder.getEmptyPoint(anywhere, 1000).value_or(anywhere);
        return {ifDead(man),
                {ActMoveCommand(man, goal, {.isStayPoint = true, .isAgresiv = true}),
                 ActChangeSkin(man, man.anim_stay), ActFindTargetForMelle(man)}};
    }

private:
    int pause_ = 90;
    // Equal to the first pause, so that the very first call of `isSelect` gives 91 > 90 and the
    // unit sets off without waiting.
    int timer_ = 90;
};

constexpr StateKind KINDS[]{
    {"MoveLineState", makeState<MoveLineState>},
    {"BotMoveState", makeState<BotMoveState>},
    {"MoveStayPointState", makeState<MoveStayPointState>},
    {"MoveZombieState", makeState<MoveZombieState>},
};

}  // namespace

std::span<const StateKind> moveStates() { return KINDS; }

UrgentState MoveHeroState(GameUnit& man, Vec2 point, Walk how) {
    return makeUrgentState(
        [&man, point, how] { return State(ifDead(man), {ActMoveCommand(man, point, how)}); });
}

UrgentState MoveState(GameUnit& man, Vec2 point, Walk how, Condition abort) {
    // The default is needed because `LineRoundExecutor` calls its condition without checking that
    // it is set.
    if (!abort) abort = ifDead(man);
    return makeUrgentState([&man, point, how, abort = std::move(abort)] {
        Action walk = ActDoMoveTo(man, point);
        if (how.isAgresiv) {
            const Action lookForTargets =
                LineRoundExecutor({ActFindTarget(man), ActWait(5)}, abort);
            // Walks and searches in the same call. A found target alone doesn't end the walk,
            // since the round only ends with `abort`; otherwise the walk ends on arrival.
            walk = MultiExecutor({walk, lookForTargets});
        }
        std::vector<Action> actions{ActChangeSkin(man, man.anim_run), walk,
                                    ActChangeSkin(man, man.anim_stay)};
        // Goes in front of the walk, so that the post is already the new one if the walk is
        // aborted halfway.
        if (how.isStayPoint) actions.insert(actions.begin(), ActSetStayPoint(man, point));
        return State(abort, std::move(actions));
    });
}

UrgentState MoveBackState(GameUnit& man, int time) {
    return makeUrgentState([&man, time] {
        // Without a road there is no way back, so the state has no actions.
        if (!man.pointToGo) return State(nullptr, {});
        const int here = man.pointToGo->resume(man.position(), man.currentPoint);
        // Goes back at most `time` points, but not beyond point 1: from point 50 with a time of 30
        // to point 20, from point 12 to point 1.
        const int farthestBack = std::max(1, here - time);
        // The timer is created with the state, so it counts from the beginning of the run and not
        // from the order.
        const Condition isOver = [&man, isTimeOver = ifTimer(time)] {
            return man.isDead || man.isInMeleBattle || isTimeOver();
        };
        return State(isOver, {ActFreeFromTarget(man), ActChangeSkin(man, man.anim_run),
                              ActDoMoveToWayPoint(man, here, farthestBack),
                              ActChangeSkin(man, man.anim_stay)});
    });
}

}  // namespace ravel
