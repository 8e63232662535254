// States in which a unit strikes, shoots or casts a skill. A state that the unit has chosen itself
// ends after one attack; an order lasts until the fight is over.
#include "battle/ai/AttackCommands.h"
#include "battle/ai/Executors.h"
#include "battle/ai/StateKinds.h"
#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"
#include "model/levels/BattleSetup.h"
#include "services/constants/Clips.h"
#include "services/events/BattleEvents.h"

namespace ravel {
namespace {

constexpr int MOST_ENEMIES = 100;
constexpr bool WITH_SOUND = true, SILENT = false;

bool hasSword(const GameUnit& man) {
    const HeroSetup* hero = man.battle.setup.getHeroByUnit(man.type);
    return hero && hero->items.contains("sword");
}

/// Starts the clip of a blow. Also makes the target fight back, because it may have lost its own
/// target meanwhile.
Action startBlow(GameUnit& man, bool isBareHanded) {
    return act([&man, isBareHanded] {
        if (man.currentTarget) {
            const Action drawIntoFight = ActCallToBattle(man, *man.currentTarget);
            drawIntoFight();
        }
        man.loadSkin(isBareHanded ? ANIM_ATTACK_HAND : man.anim_melee.get());
    });
}

class CastSpellsState final : public UnitState {
public:
    using UnitState::UnitState;

    bool isSelect() override {
        ready_ = readySpell();
        return ready_ && man.isIdle();
    }
    /// Uses the skill that `isSelect` has found. Another search could find another skill, because
    /// some skills choose a random target.
    State execute() override {
        Spell* spell = ready_;
        man.battle.game.observer.dispatchEvent(CAST_SPELL, {man, spell->name});
        const Action cast = [&man = man, spell] {
            bool isOver = true;
            man.call(*spell, [&] { isOver = spell->execute(); });
            return isOver;
        };
        const auto breakOff = [&man = man, spell] { man.call(*spell, [&] { spell->cancel(); }); };
        return {ifDead(man), {cast, ActChangeSkin(man, man.anim_stay)}, breakOff};
    }

private:
    Spell* readySpell() const {
        for (std::size_t i = 0; i < man.spells().size(); ++i) {
            Spell& spell = *man.spells()[i];
            bool isReady = false;
            man.call(spell, [&] { isReady = spell.isSelect(); });
            if (isReady) return &spell;
        }
        return nullptr;
    }

    Spell* ready_ = nullptr;
};

class AttackState final : public UnitState {
public:
    AttackState(GameUnit& man, bool needsSword)
        : UnitState(man),
          command_(man.data.attackCommand),
          isBareHanded_(needsSword && !hasSword(man)) {}

    bool isSelect() override {
        return man.currentTarget && !man.currentTarget->isDead && isOnMeleAttackRange(man);
    }
    State execute() override {
        return {nullptr,
                {ActRotateToTarget(man), ActCallHelp(man), startBlow(man, isBareHanded_),
                 ActWait(man.timeToAttack), act([this] { command_.execute(man); }),
                 ActWaitEndAnimation(man), ActWait(man.reloading), ActFindBetterTarget(man)}};
    }

private:
    AttackCommand command_;
    bool isBareHanded_;
};

class AttackTargetState final : public UnitState {
public:
    AttackTargetState(GameUnit& man, GameUnit& enemy, bool isStayPoint)
        : UnitState(man),
          command_(man.data.attackCommand),
          enemy_(enemy),
          post_(isStayPoint ? std::optional(enemy.position()) : std::nullopt) {}

    State execute() override {
        constexpr float MAY_LEAVE_TOWER = 1.3F;
        const Condition isOver = [this] {
            return enemy_.isDead || isAwayFromTower(man, MAY_LEAVE_TOWER);
        };
        const Action follow = ActMoveToEnemy(man, enemy_);
        const Action pairOff = act([&man = man, &enemy = enemy_] {
            const Action drawEnemyIntoFight = ActCallToBattle(man, enemy);
            const Action drawUnitIntoFight = ActCallToBattle(enemy, man);
            drawEnemyIntoFight();
            drawUnitIntoFight();
        });
        const bool isBareHanded = man.isHero && !hasSword(man);
        const Action fight = LineRoundExecutor(
            {follow, pairOff, ActRotateToPoint(man, enemy_), startBlow(man, isBareHanded),
             ActWait(man.timeToAttack), doneWith(ActAttack(man, command_, enemy_)),
             ActWaitEndAnimation(man), ActWait(man.reloading)},
            isOver);
        std::vector<Action> actions{ActChangeSkin(man, man.anim_run), follow, fight};
        if (post_) actions.insert(actions.begin(), ActSetStayPoint(man, *post_));
        return {isOver, std::move(actions)};
    }

private:
    AttackCommand command_;
    GameUnit& enemy_;
    /// The enemy's position when the order was given. If the order is resumed later, the unit's
    /// post stays there and doesn't follow the enemy to the exit.
    std::optional<Vec2> post_;
};

class ShootingState : public UnitState {
public:
    explicit ShootingState(GameUnit& man) : UnitState(man), command_(distAttackOf(man)) {}

protected:
    /// Returns the actions for a shot at `target`: first those in `before`, then the shot, then
    /// those in `after`.
    std::vector<Action> shot(std::initializer_list<Action> before,
                             std::initializer_list<Action> after, bool withSound) {
        std::vector<Action> actions;
        constexpr std::size_t OWN_ACTIONS = 5;
        actions.reserve(before.size() + OWN_ACTIONS + after.size());
        actions.assign(before);
        if (withSound && command_.sound)
            actions.push_back(ActPlaySound(man, *command_.sound, command_.soundTime));
        actions.push_back(ActChangeSkin(man, man.anim_dist));
        actions.push_back(ActWait(man.timeToAttack));
        actions.push_back(doneWith(ActAttack(man, command_, *target)));
        actions.push_back(ActWaitEndAnimation(man));
        actions.insert(actions.end(), after);
        return actions;
    }

    int timer = 0;
    GameUnit* target = nullptr;

private:
    AttackCommand command_;
};

/// A unit shoots at an enemy in range and then reloads. Reloading is a part of this state, so
/// `timer` only delays the first search, and the next one if no enemy was found.
class DistAttackState final : public ShootingState {
public:
    using ShootingState::ShootingState;

    bool isSelect() override {
        ++timer;
        if (timer <= reloadTime_) return false;
        const Reach reach{man.position(), man.range};
        target = preferredTarget(findVisibleEnemies(man, reach, MOST_ENEMIES));
        if (!target) timer = 0;
        return target != nullptr;
    }
    State execute() override {
        return {nullptr, shot({ActSetEnemy(man, *target), ActRotateToPoint(man, *target)},
                              {ActWait(man.reloading)}, WITH_SOUND)};
    }

private:
    int reloadTime_ = man.reloading;  // not shortened by cards
};

/// A unit throws a bomb at an enemy on the ground. Reloading isn't a part of this state, so `timer`
/// counts the time since the last shot.
class DistAttackGroundState final : public ShootingState {
public:
    using ShootingState::ShootingState;

    bool isSelect() override {
        ++timer;
        if (timer <= reloadTime_) return false;
        const std::vector<GameUnit*> enemies = findUnits(man.battle, {.centre = man.position(),
                                                                      .radius = man.range,
                                                                      .team = man.team,
                                                                      .order = UnitOrder::Danger,
                                                                      .count = 10,
                                                                      .noFlying = true,
                                                                      .noInvisible = true,
                                                                      .noSpirits = true});
        if (enemies.empty()) return false;
        target = enemies.front();
        timer = 0;
        return true;
    }
    State execute() override {
        return {nullptr, shot({ActRotateToPoint(man, *target)}, {}, SILENT)};
    }

private:
    int reloadTime_ = man.reloading;
};

/// A unit on its road stops for one shot at an enemy in range, then walks on.
class BotDistAttackState final : public ShootingState {
public:
    using ShootingState::ShootingState;

    bool isSelect() override {
        ++timer;
        if (timer <= man.reloading) return false;
        const std::vector<GameUnit*> enemies = findUnits(
            man.battle,
            {.centre = man.position(), .radius = man.range, .team = man.team, .count = 1});
        if (enemies.empty()) return false;
        target = enemies.front();
        timer = 0;
        return true;
    }
    State execute() override {
        return {ifDead(man),
                shot({ActRotateToPoint(man, *target)},
                     {ActFreeFromTarget(man), ActChangeSkin(man, man.anim_stay)}, SILENT)};
    }
};

class DistAttackTargetState final : public ShootingState {
public:
    DistAttackTargetState(GameUnit& man, GameUnit& enemy) : ShootingState(man) { target = &enemy; }

    State execute() override {
        constexpr float MAY_LEAVE_TOWER = 1.2F;
        const Condition isOver = [this] {
            return target->isDead || isAwayFromTower(man, MAY_LEAVE_TOWER);
        };
        std::vector<Action> round =
            shot({ActSetEnemy(man, *target), ActRotateToTarget(man),
                  ActMoveToEnemy(man, *target, {.dist = man.range, .isToMelle = false}),
                  ActRotateToTarget(man)},
                 {ActWait(man.reloading)}, WITH_SOUND);
        return {standWhen(man, isOver), {LineRoundExecutor(std::move(round), isOver)}};
    }
};

constexpr StateKind KINDS[]{
    {"CastSpellsState", makeState<CastSpellsState>},
    {"AttackState", makeState<AttackState, false>},
    {"AttackHeroState", makeState<AttackState, true>},
    {"DistAttackState", makeState<DistAttackState>},
    {"DistAttackGroundState", makeState<DistAttackGroundState>},
    {"BotDistAttackState", makeState<BotDistAttackState>},
};

}  // namespace

std::span<const StateKind> attackStates() { return KINDS; }

UrgentState attackState(GameUnit& man, GameUnit& enemy, bool isStayPoint) {
    if (man.data.attackState == "DistAttackTargetState")
        return std::make_shared<DistAttackTargetState>(man, enemy);
    return std::make_shared<AttackTargetState>(man, enemy, isStayPoint);
}

}  // namespace ravel
