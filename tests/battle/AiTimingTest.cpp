// The counting of updates and polls, on which the balance of every level rests.
#include "battle/ai/Executors.h"
#include "battle/ai/States.h"
#include "services/constants/BattleRules.h"
#include "services/constants/Clips.h"
#include "support/TestBattle.h"

namespace ravel {
namespace {

constexpr Vec2 HERE{299, 210};  // the middle of a cell
constexpr int BOMBER = 150, BOLT_MAGE = 190, ORC_SHAMAN = 44;

std::shared_ptr<StateFactory> stateOf(GameUnit& man, const std::string& name) {
    return makeStates(man, {&name, 1}).front();
}

/// The number of the first call that answers true; 0 if none does.
int callsUntil(const std::function<bool()>& call) {
    for (int calls = 1; calls <= 1000; ++calls) {
        if (call()) return calls;
    }
    return 0;
}

int lengthOf(const std::shared_ptr<StateFactory>& factory) {
    State state = factory->execute();
    return callsUntil([&] { return state.update(); });
}

int pollsOf(const std::shared_ptr<StateFactory>& factory) {
    return callsUntil([&] { return factory->isSelect(); });
}

/// With a wind-up of 7 and a rest of 20, and `enemy` where he can be hit.
struct Duel {
    Duel(TestBattle& test, int type, const std::string& name)
        : man(test.dummy(HERE, TEAM_PLAYER, type)),
          enemy(test.dummy(HERE + Vec2{MELEE_DISTANCE, 0})) {
        man.timeToAttack = 7;
        man.reloading = 20;
        man.currentTarget = &enemy;
        factory = stateOf(man, name);
    }

    int updateOfHit() const {
        State state = factory->execute();
        return callsUntil([&] { return state.update(), enemy.hp < DUMMY_HP; });
    }
    int secondPolls() const {
        pollsOf(factory);
        factory->execute();
        return pollsOf(factory);
    }

    GameUnit& man;
    GameUnit& enemy;
    std::shared_ptr<StateFactory> factory;
};

struct Timing {
    const char* what;
    int expected;
    int (*measure)(TestBattle&);
};

const Timing TIMINGS[]{
    {"an idle cycle", 14,
     [](TestBattle& test) { return lengthOf(stateOf(test.dummy(HERE), "FindMelleTargetState")); }},
    {"the update of a blow", 4 + 7,
     [](TestBattle& test) { return Duel(test, KNIGHT, "AttackState").updateOfHit(); }},
    {"a blow whose clip is over at once", 7 + 7 + 20,
     [](TestBattle& test) {
         const Duel duel(test, KNIGHT, "AttackState");
         duel.man.anim_melee.setBase(std::string(ANIM_STAY));
         return lengthOf(duel.factory);
     }},
    {"the update of an ordered blow, from beside the enemy", 7 + 7,
     [](TestBattle& test) {
         Duel duel(test, KNIGHT, "AttackState");
         duel.factory = attackState(duel.man, duel.enemy, false);
         return duel.updateOfHit();
     }},
    {"the update of a shot", 4 + 7,
     [](TestBattle& test) {
         const Duel duel(test, BOLT_MAGE, "DistAttackState");
         pollsOf(duel.factory);
         return duel.updateOfHit();
     }},
    {"a stun of 2", 5, [](TestBattle& test) { return lengthOf(StunState(test.dummy(HERE), 2)); }},
    {"a stay of 1", 2, [](TestBattle&) { return lengthOf(StayState(1)); }},
    {"a script without actions", 1, [](TestBattle&) { return lengthOf(DoState({})); }},
    {"a flight of 20", 20,
     [](TestBattle& test) { return lengthOf(MoveBackState(test.walker(ORC, 50), 20)); }},
    {"an order to attack the dead", 1,
     [](TestBattle& test) {
         const Duel duel(test, ELF, "DistAttackState");
         duel.enemy.death();
         return lengthOf(attackState(duel.man, duel.enemy, false));
     }},
    {"a teleport", 5,
     [](TestBattle& test) { return callsUntil(ActTpTo(test.dummy(HERE), HERE + Vec2{80, 20})); }},
    {"four cells are walked: clip, 22 steps of 3, arrival, clip", 25,
     [](TestBattle& test) {
         GameUnit& man = test.dummy(HERE);
         man.speed.setBase(3);
         return callsUntil(ActTpTo(man, HERE + Vec2{80, 0}));
     }},
    {"the second round of an instant action and a wait of 10", 12,
     [](TestBattle&) {
         int rounds = 0;
         return callsUntil(
             LineRoundExecutor({act([&] { ++rounds; }), ActWait(10)}, [&] { return rounds == 2; }));
     }},

    {"polls of a shooter before his first shot", 21,
     [](TestBattle& test) { return pollsOf(Duel(test, ELF, "DistAttackState").factory); }},
    {"polls of a shooter before the next", 1,
     [](TestBattle& test) { return Duel(test, ELF, "DistAttackState").secondPolls(); }},
    {"polls of a shooter who has just found nobody", 21,
     [](TestBattle& test) {
         const Duel duel(test, ELF, "DistAttackState");
         pollsOf(duel.factory);
         duel.enemy.isInvisible.setBase(true);
         duel.factory->isSelect();
         duel.enemy.isInvisible.setBase(false);
         return pollsOf(duel.factory);
     }},
    {"polls of a bomber between two bombs", 21,
     [](TestBattle& test) { return Duel(test, BOMBER, "DistAttackGroundState").secondPolls(); }},
    {"polls of a walking shooter, who heeds a new rest", 6,
     [](TestBattle& test) {
         const Duel duel(test, ORC_SHAMAN, "BotDistAttackState");
         duel.man.reloading = 5;
         return duel.secondPolls();
     }},
    {"polls of a hunting hero", 31,
     [](TestBattle& test) { return Duel(test, ELF, "MoveDistHeroState").secondPolls(); }},
    {"polls of a zombie before he first roams", 1,
     [](TestBattle& test) { return pollsOf(stateOf(test.dummy(HERE), "MoveZombieState")); }},
};

TEST(AiTiming, IsCountedInUpdatesAndPolls) {
    TestBattle test;
    for (const Timing& timing : TIMINGS) {
        test.clearField();
        EXPECT_EQ(timing.measure(test), timing.expected) << timing.what;
    }
}

/// Writes its name when it is polled, and in capitals when it makes a step or is cancelled.
struct Spy final : StateFactory {
    Spy(std::string& trace, char name, bool isWilling = false)
        : trace(trace), name(name), isWilling(isWilling) {}

    bool isSelect() override {
        trace += name;
        return isWilling;
    }
    State execute() override {
        const Action step = [this, wait = ActWait(2)] {
            trace += static_cast<char>(std::toupper(name));
            return wait();
        };
        return {nullptr, {step}, [this] { trace += '!'; }};
    }

    std::string& trace;
    char name;
    bool isWilling;
};

TEST(AiTiming, OnlyWhatStandsAboveTheRunningStateIsPolledAndNothingDuringAnOrder) {
    std::string trace;
    const auto spy = [&](char name, bool isWilling = false) {
        return std::make_shared<Spy>(trace, name, isWilling);
    };
    const auto top = spy('a');
    AIManager manager({top, spy('b', true), spy('c', true)});
    const auto run = [&](int updates) {
        for (; updates > 0; --updates, trace += ' ') manager.update();
        return std::exchange(trace, {});
    };
    EXPECT_EQ(run(0), "ab");
    EXPECT_EQ(run(4), "aB aB aab aB ");

    manager.addUrgentState(spy('w'), false);
    manager.addUrgentState(spy('x'));
    manager.addUrgentState(spy('y'), false);
    manager.addUrgentState(spy('z'), false);
    EXPECT_EQ(run(10), "!X X  Y Y  Z Z ab aB ");

    top->isWilling = true;
    EXPECT_EQ(run(1), "aA ") << "it takes over without cancelling, and steps at once";
}

}  // namespace
}  // namespace ravel
