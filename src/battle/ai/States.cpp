#include "battle/ai/States.h"

#include "battle/ai/AttackCommands.h"
#include "battle/units/GameUnit.h"

namespace ravel {
namespace {

class UnitState : public StateFactory {
public:
    explicit UnitState(GameUnit& man) : man(man) {}

protected:
    GameUnit& man;
};

class CastSpellsState final : public UnitState {
public:
    using UnitState::UnitState;

    bool isSelect() override {
        for (std::size_t i = 0; i < man.spells().size(); ++i) {
            chosen_ = man.spells()[i].get();
            if (chosen_->isSelect()) return man.isIdle();
        }
        return false;
    }
    State execute() override {
        Spell* spell = chosen_;
        man.battle.game.observer.dispatchEvent(CAST_SPELL, {man, spell->name});
        return {ifDead(man),
                {[spell] { return spell->execute(); }, ActChangeSkin(man, man.anim_stay)},
                [spell] { spell->cancel(); }};
    }

private:
    Spell* chosen_ = nullptr;
};

class AttackState final : public UnitState {
public:
    using UnitState::UnitState;

    bool isSelect() override {
        return man.currentTarget && !man.currentTarget->isDead && isOnMeleAttackRange(man);
    }
    State execute() override {
        return {nullptr,
                {ActRotateToTarget(man), ActCallHelp(man), ActChangeSkin(man, man.anim_melee),
                 ActWait(man.timeToAttack), act([this] { AtMelle(man); }), ActWaitEndAnimation(man),
                 ActWait(man.reloading), ActFindBetterTarget(man)}};
    }
};

class MoveToMelleState final : public UnitState {
public:
    using UnitState::UnitState;

    bool isSelect() override {
        const GameUnit* enemy = man.currentTarget;
        return enemy && !enemy->isDead && !enemy->isFlying &&
               (!enemy->isSpirit || man.damageType == DamageType::MAGIC) &&
               !isOnMeleAttackRange(man) &&
               dist2(man.position(), enemy->position()) < man.melee * man.melee;
    }
    State execute() override {
        GameUnit& enemy = *man.currentTarget;
        const auto isLost = [this, &enemy] {
            return enemy.isDead || dist2(man.position(), enemy.position()) > man.melee * man.melee;
        };
        return {isLost,
                {ActChangeSkin(man, man.anim_run), ActCallToBattle(man, enemy),
                 ActMoveToEnemy(man, enemy), ActCheckDistanceToTarget(man)}};
    }
};

class MoveLineState final : public UnitState {
public:
    explicit MoveLineState(GameUnit& man) : UnitState(man) {
        if (man.pointToGo) return;
        man.pointToGo = man.battle.way.getClosedWay(man.position()).way;
        man.infoData.line = man.pointToGo->line();
    }

    bool isSelect() override { return man.isIdle(); }
    State execute() override {
        return {[this] { return man.isDead || man.isInMeleBattle; },
                {ActFreeFromTarget(man), ActChangeSkin(man, man.anim_run),
                 ActDoMoveToWayPoint(man, man.pointToGo->nearest(man.position()) + 2),
                 ActMonsterPass(man)}};
    }
};

/// Now and then a soldier on guard takes a few steps or fidgets.
class MoveSomeWhereState final : public UnitState {
public:
    explicit MoveSomeWhereState(GameUnit& man)
        : UnitState(man), time_(30 * man.battle.random.integer(4, 8)) {}

    bool isSelect() override { return ++timer_ > time_; }
    State execute() override {
        Random& random = man.battle.random;
        timer_ = 0;
        time_ = 30 * random.integer(6, 10);
        if (random.chance(0.5))
            return {ifDead(man), {ActChangeSkin(man, "wait"), ActWaitEndAnimation(man)}};
        const auto side = static_cast<float>(random.sign());
        const Vec2 stroll{side * random.offset(20, 30), random.offset(-5, 5)};
        return {ifDead(man), {ActMoveTo(man, man.pointToStay + stroll), ActWait(10)}};
    }

private:
    int time_;
    int timer_ = 0;
};

class MoveStayPointState final : public UnitState {
public:
    using UnitState::UnitState;

    bool isSelect() override {
        return dist2(man.position(), man.pointToStay) > MIN_MOVE_DIST * MIN_MOVE_DIST;
    }
    State execute() override {
        return {ifDead(man), {ActMoveTo(man, man.pointToStay, {.isAgresiv = true})}};
    }
};

class FindMelleTargetState final : public UnitState {
public:
    using UnitState::UnitState;

    bool isSelect() override { return true; }
    State execute() override {
        return {ifDead(man),
                {ActChangeSkin(man, man.anim_stay), ActFreeFromTarget(man),
                 ActFindTargetForMelle(man), ActWait(10)}};
    }
};

template <class S>
std::shared_ptr<StateFactory> make(GameUnit& man) {
    return std::make_shared<S>(man);
}

struct Named {
    std::string_view name;
    std::shared_ptr<StateFactory> (*make)(GameUnit&);
};
constexpr Named STATES[]{
    {"CastSpellsState", make<CastSpellsState>},
    {"AttackState", make<AttackState>},
    {"MoveToMelleState", make<MoveToMelleState>},
    {"MoveLineState", make<MoveLineState>},
    {"MoveSomeWState", make<MoveSomeWhereState>},
    {"MoveStayPointState", make<MoveStayPointState>},
    {"FindMelleTargetState", make<FindMelleTargetState>},
};

/// An order's state is built when its turn comes, from where the unit then stands.
template <class Build>
Order order(Build build) {
    struct Factory final : StateFactory {
        explicit Factory(Build build) : build(std::move(build)) {}
        State execute() override { return build(); }
        Build build;
    };
    return std::make_shared<Factory>(std::move(build));
}

}  // namespace

StateList makeStates(GameUnit& man, std::span<const std::string> names) {
    StateList states;
    states.reserve(names.size());
    for (const std::string& name : names) {
        const Named* found = std::ranges::find(STATES, name, &Named::name);
        if (found != std::end(STATES)) {
            states.push_back(found->make(man));
        } else {
            man.battle.game.log.warning("Not built yet: the state " + name);
        }
    }
    return states;
}

Order MoveHeroState(GameUnit& man, Vec2 point, Walk how) {
    return order([&man, point, how] { return State(ifDead(man), {ActMoveTo(man, point, how)}); });
}

Order StunState(GameUnit& man, int time) {
    return order([&man, time] {
        return State(ifDead(man),
                     {ActFreeFromTarget(man), ActChangeSkin(man, man.anim_stay), ActWait(time)});
    });
}

Order StayState(int time) {
    return order([time] { return State(nullptr, {ActWait(time)}); });
}

Order DoState(std::vector<Action> actions) {
    return order([actions = std::move(actions)] { return State(nullptr, actions); });
}

}  // namespace ravel
