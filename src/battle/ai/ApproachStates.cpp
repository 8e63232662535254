// States in which a unit searches for an enemy and walks to him.
#include "battle/ai/StateKinds.h"
#include "battle/towers/Tower.h"
#include "battle/units/GameUnit.h"

namespace ravel {
namespace {

/// A fighter stands and looks for an enemy to fight hand to hand. This state always wants to start,
/// so it must be the last one in a unit's list.
class FindMelleTargetState final : public UnitState {
public:
    using Search = Action (*)(GameUnit&);
    FindMelleTargetState(GameUnit& man, Search search) : UnitState(man), search_(search) {}

    bool isSelect() override { return true; }
    State execute() override {
        return {
            ifDead(man),
            {ActChangeSkin(man, man.anim_stay), ActFreeFromTarget(man), search_(man), ActWait(10)}};
    }

private:
    Search search_;
};

class MoveToMelleState final : public UnitState {
public:
    using UnitState::UnitState;

    bool isSelect() override {
        return man.currentTarget && isWithinMelee(man, *man.currentTarget) &&
               !isOnMeleAttackRange(man);
    }
    State execute() override {
        // The unit gives up at a larger distance than the one at which it starts. Otherwise it
        // would start and give up again and again.
        constexpr float PATIENCE = 1.3F;
        GameUnit& enemy = *man.currentTarget;
        const auto isLost = [&man = man, &enemy] {
            const Reach reach = meleeReach(man);
            const bool isInReach = ifIsOnPoint(enemy, reach.centre, reach.radius * PATIENCE);
            return enemy.isDead || !isInReach;
        };
        return {isLost,
                {ActChangeSkin(man, man.anim_run), ActCallToBattle(man, enemy),
                 ActMoveToEnemy(man, enemy), ActCheckDistanceToTarget(man)}};
    }
};

/// A boss follows his target over any distance.
class MoveToTargetBossState final : public UnitState {
public:
    using UnitState::UnitState;

    bool isSelect() override { return man.currentTarget && !man.currentTarget->isDead; }
    State execute() override { return {nullptr, {ActMoveToEnemy(man, *man.currentTarget)}}; }
};

/// A shooter walks towards an enemy. When the enemy is in range, the shooting state takes over,
/// since it has a higher priority.
class ShooterApproach : public UnitState {
public:
    using UnitState::UnitState;

protected:
    State approach(Condition isOver) {
        return {standWhen(man, std::move(isOver)),
                {ActChangeSkin(man, man.anim_run), ActMoveToEnemy(man, *target)}};
    }

    int timer = 0;
    GameUnit* target = nullptr;
};

class MoveDistHeroState final : public ShooterApproach {
public:
    using ShooterApproach::ShooterApproach;

    bool isSelect() override {
        constexpr int TICKS_BETWEEN_SEARCHES = 30;
        constexpr float SEARCH_RADIUS = 500;
        ++timer;
        if (timer <= TICKS_BETWEEN_SEARCHES) return false;
        timer = 0;
        target = findUnit(man.battle, visibleEnemies(man, {man.position(), SEARCH_RADIUS}, 100));
        return target != nullptr;
    }
    State execute() override { return approach(ifDead(*target)); }
};

/// Like `ShooterApproach`, but for a tower's shooter, who stays in the area around his tower.
class TowerApproach : public ShooterApproach {
public:
    TowerApproach(GameUnit& man, int searchPause)
        : ShooterApproach(man), searchPause_(searchPause) {}

    bool isSelect() override {
        if (!man.parentTower) return false;
        ++timer;
        if (timer <= searchPause_ || isAwayFromTower(man)) return false;
        timer = 0;
        reach = {man.parentTower->spot, man.parentTower->attackDistance + man.range};
        target = preferredTarget(findVisibleEnemies(man, reach, 100));
        return target != nullptr;
    }
    State execute() override {
        return approach(
            [&man = man, enemy = target] { return enemy->isDead || isAwayFromTower(man); });
    }

protected:
    Reach reach{};

private:
    int searchPause_;
};

/// Differs from `TowerApproach` in two ways: the shooter searches for enemies more often, and he
/// gives up when the enemy leaves the tower's area, not when he leaves it himself.
class FindDistTargetState final : public TowerApproach {
public:
    explicit FindDistTargetState(GameUnit& man) : TowerApproach(man, 10) {}

    State execute() override {
        return approach([enemy = target, reach = reach] {
            return enemy->isDead || !ifIsOnPoint(*enemy, reach.centre, reach.radius);
        });
    }
};

constexpr StateKind KINDS[]{
    {"FindMelleTargetState", makeState<FindMelleTargetState, ActFindTargetForMelle>},
    {"FindNearMelleTargetState", makeState<FindMelleTargetState, ActFindTargetForMelleNear>},
    {"MoveToMelleState", makeState<MoveToMelleState>},
    {"MoveToTargetBossState", makeState<MoveToTargetBossState>},
    {"MoveDistHeroState", makeState<MoveDistHeroState>},
    {"MoveDistTargetState", MoveDistTargetState},
    {"FindDistTargetState", makeState<FindDistTargetState>},
};

}  // namespace

std::span<const StateKind> approachStates() { return KINDS; }

std::shared_ptr<StateFactory> MoveDistTargetState(GameUnit& man) {
    return makeState<TowerApproach, 30>(man);
}

}  // namespace ravel
