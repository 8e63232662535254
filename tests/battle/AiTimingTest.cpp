// Checks how many updates and polls the states of the AI take. The balance of every level depends
// on these numbers.
#include "battle/ai/Executors.h"
#include "battle/ai/States.h"
#include "services/constants/BattleRules.h"
#include "services/constants/Clips.h"
#include "support/TestBattle.h"

namespace ravel {
namespace {

constexpr Vec2 CELL_CENTRE{299, 210};
constexpr int BOMBER = 150, BOLT_MAGE = 190, ORC_SHAMAN = 44;

// The address of the name and a length of 1 form the list that is passed on, so the state wanted
// is the front of the result.
std::shared_ptr<StateFactory> makeState(GameUnit& man, const std::string& name) {
    return makeStates(man, {&name, 1}).front();
}

/// Returns the number of the first call that returns true; 0 if none of 1000 calls does.
int callsUntil(const std::function<bool()>& call) {
    // The count starts at 1, so the call that returns true is itself counted, and 0 is left to
    // mean that it never happened.
    for (int calls = 1; calls <= 1000; ++calls) {
        if (call()) return calls;
    }
    return 0;
}

// Creates one state and updates it until it reports its end. The update that reports the end is
// counted too: a script without actions takes 1, not 0.
int updatesUntilDone(const std::shared_ptr<StateFactory>& factory) {
    State state = factory->execute();
    return callsUntil([&] { return state.update(); });
}

// Polls without executing, so the count depends on the factory alone and on whatever it remembers
// from earlier polls.
int pollsUntilSelected(const std::shared_ptr<StateFactory>& factory) {
    return callsUntil([&] { return factory->isSelect(); });
}

/// A unit that needs 7 ticks for a blow and 20 ticks of rest, with `enemy` within its reach.
struct Duel {
    Duel(TestBattle& test, int type, const std::string& name)
        : man(test.dummy(CELL_CENTRE, TEAM_PLAYER, type)),
          enemy(test.dummy(CELL_CENTRE + Vec2{MELEE_DISTANCE, 0})) {
        // These two numbers reappear as 7 and 20 in the sums of the table. If they change, the
        // expected values must change with them.
        man.timeToAttack = 7;
        man.reloading = 20;
        man.currentTarget = &enemy;
        factory = makeState(man, name);
    }

    // Ignores what update() returns and watches the enemy's health, because the blow lands before
    // the state is over. The enemy must still have its full DUMMY_HP at the start, or the first
    // update would count as a hit.
    int updatesUntilHit() const {
        State state = factory->execute();
        return callsUntil([&] {
            state.update();
            return enemy.hp < DUMMY_HP;
        });
    }
    // The first selection and its execution only bring the factory to the point after an attack.
    // The state is dropped without an update, so the result counts polls alone, beginning with the
    // first one after execute().
    int pollsUntilNextSelection() const {
        pollsUntilSelected(factory);
        factory->execute();
        return pollsUntilSelected(factory);
    }

    // Both units belong to the battle, so a Duel must not be used after the field has been
    // cleared. As these are references, even a const Duel lets a case change its units.
    GameUnit& man;
    GameUnit& enemy;
    std::shared_ptr<StateFactory> factory;
};

struct Timing {
    const char* what;
    int expected;
    // A plain function pointer, so the lambdas in the table can't capture anything and have to
    // build their whole scene from the battle they are given.
    int (*measure)(TestBattle&);
};

const Timing TIMINGS[]{
    {"an idle cycle", 14,
     [](TestBattle& test) {
         return updatesUntilDone(makeState(test.dummy(CELL_CENTRE), "FindMelleTargetState"));
     }},
    {"the update of a blow", 4 + 7,
     [](TestBattle& test) { return Duel(test, KNIGHT, "AttackState").updatesUntilHit(); }},
    {"a blow whose clip is over at once", 7 + 7 + 20,
     [](TestBattle& test) {
         const Duel duel(test, KNIGHT, "AttackState");
         // With the clip for standing in place of the melee clip, the state doesn't wait for a
         // blow to be played. What remains is 7 + 7 + 20 = 34 updates, the last two terms being
         // the time to attack and the rest.
         duel.man.anim_melee.setBase(std::string(ANIM_STAY));
         return updatesUntilDone(duel.factory);
     }},
    {"the update of an ordered blow, from beside the enemy", 7 + 7,
     [](TestBattle& test) {
         Duel duel(test, KNIGHT, "AttackState");
         // The order replaces the factory made by the constructor, while updatesUntilHit() stays
         // the same. It takes 14 updates instead of the 11 of a blow without an order.
         duel.factory = attackState(duel.man, duel.enemy, false);
         return duel.updatesUntilHit();
     }},
    {"the update of a shot", 4 + 7,
     [](TestBattle& test) {
         const Duel duel(test, BOLT_MAGE, "DistAttackState");
         // The shooter is polled until he is willing before his state is executed. These polls
         // aren't part of the 11 updates.
         pollsUntilSelected(duel.factory);
         return duel.updatesUntilHit();
     }},
    {"a stun of 2", 5,
     [](TestBattle& test) { return updatesUntilDone(StunState(test.dummy(CELL_CENTRE), 2)); }},
    {"a stay of 1", 2, [](TestBattle&) { return updatesUntilDone(StayState(1)); }},
    {"a script without actions", 1, [](TestBattle&) { return updatesUntilDone(DoState({})); }},
    {"a flight of 20", 20,
     [](TestBattle& test) { return updatesUntilDone(MoveBackState(test.walker(ORC, 50), 20)); }},
    {"an order to attack the dead", 1,
     [](TestBattle& test) {
         const Duel duel(test, ELF, "DistAttackState");
         // The enemy dies before the order is created, so the order has to notice this in its
         // first update.
         duel.enemy.death();
         return updatesUntilDone(attackState(duel.man, duel.enemy, false));
     }},
    {"a teleport", 5,
     [](TestBattle& test) {
         // An action is itself a call that returns true when it is done, so it can be counted
         // without a state around it.
         return callsUntil(ActTpTo(test.dummy(CELL_CENTRE), CELL_CENTRE + Vec2{80, 20}));
     }},
    {"four cells are walked: clip, 22 steps of 3, arrival, clip", 25,
     [](TestBattle& test) {
         GameUnit& man = test.dummy(CELL_CENTRE);
         // At speed 3 the 22 steps cover 66 of the 80 pixels. With one call each for the first
         // clip, the arrival and the last clip, the sum is 1 + 22 + 1 + 1 = 25.
         man.speed.setBase(3);
         return callsUntil(ActTpTo(man, CELL_CENTRE + Vec2{80, 0}));
     }},
    {"the second round of an instant action and a wait of 10", 12,
     [](TestBattle&) {
         int rounds = 0;
         const Action countRound = act([&] { ++rounds; });
         // The count reaches 2 only when the executor has passed the wait and begun its list
         // again, so the wait of 10 lies within the 12 calls.
         const auto isSecondRound = [&] { return rounds == 2; };
         return callsUntil(LineRoundExecutor({countRound, ActWait(10)}, isSecondRound));
     }},

    {"polls of a shooter before his first shot", 21,
     [](TestBattle& test) {
         return pollsUntilSelected(Duel(test, ELF, "DistAttackState").factory);
     }},
    {"polls of a shooter before the next", 1,
     [](TestBattle& test) { return Duel(test, ELF, "DistAttackState").pollsUntilNextSelection(); }},
    {"polls of a shooter who has just found nobody", 21,
     [](TestBattle& test) {
         const Duel duel(test, ELF, "DistAttackState");
         pollsUntilSelected(duel.factory);
         // One poll while the enemy can't be seen makes the shooter wait anew: 21 polls follow,
         // though without that failure the next shot needs just 1.
         duel.enemy.isInvisible.setBase(true);
         duel.factory->isSelect();
         duel.enemy.isInvisible.setBase(false);
         return pollsUntilSelected(duel.factory);
     }},
    {"polls of a bomber between two bombs", 21,
     [](TestBattle& test) {
         return Duel(test, BOMBER, "DistAttackGroundState").pollsUntilNextSelection();
     }},
    {"polls of a walking shooter, who heeds a new rest", 6,
     [](TestBattle& test) {
         const Duel duel(test, ORC_SHAMAN, "BotDistAttackState");
         // The factory was made while the rest was still 20. A result of 6 and not 21 shows that
         // the new value is the one that counts.
         duel.man.reloading = 5;
         return duel.pollsUntilNextSelection();
     }},
    {"polls of a hunting hero", 31,
     [](TestBattle& test) {
         return Duel(test, ELF, "MoveDistHeroState").pollsUntilNextSelection();
     }},
    {"polls of a zombie before he first roams", 1,
     [](TestBattle& test) {
         return pollsUntilSelected(makeState(test.dummy(CELL_CENTRE), "MoveZombieState"));
     }},
};

TEST(AiTiming, OfStatesIsCountedInUpdatesAndPolls) {
    TestBattle test;
    for (const Timing& timing : TIMINGS) {
        // All cases share one battle, so units left by the previous case would otherwise be there
        // as targets for the next.
        test.clearField();
        EXPECT_EQ(timing.measure(test), timing.expected) << timing.what;
    }
}

/// Adds its name to `trace` when it is polled, a capital letter for each step, and "!" if it is
/// cancelled.
struct Spy final : StateFactory {
    Spy(std::string& trace, char name, bool isWilling = false)
        : trace(trace), name(name), isWilling(isWilling) {}

    bool isSelect() override {
        trace += name;
        return isWilling;
    }
    State execute() override {
        // The wait is captured by value and created in each execute(), so every run of the state
        // takes two steps of its own.
        const Action step = [this, wait = ActWait(2)] {
            trace += static_cast<char>(std::toupper(name));
            return wait();
        };
        const auto onCancel = [this] { trace += '!'; };
        return {nullptr, {step}, onCancel};
    }

    std::string& trace;
    char name;
    bool isWilling;
};

TEST(AiTiming, OnlyStatesAboveTheRunningOneArePolledAndNoneDuringAnOrder) {
    std::string trace;
    const auto spy = [&](char name, bool isWilling = false) {
        return std::make_shared<Spy>(trace, name, isWilling);
    };
    // Kept outside the list so that its will can be changed while the manager is running.
    const auto highest = spy('a');
    AIManager manager({highest, spy('b', true), spy('c', true)});
    // Returns what was traced since the last call, with a space after each update, and empties the
    // trace. With 0 updates it shows what happened outside of them.
    const auto traceOf = [&](int updates) {
        for (int update = 0; update < updates; ++update) {
            manager.update();
            trace += ' ';
        }
        const std::string result = trace;
        trace.clear();
        return result;
    };
    // The constructor already polls from the top down and stops at the first willing state, so c
    // isn't asked.
    EXPECT_EQ(traceOf(0), "ab");
    // Two updates are the two steps of b. In the third, a is polled as usual, then b turns out to
    // be over and the polling restarts from the top, which gives "aab" without a step.
    EXPECT_EQ(traceOf(4), "aB aB aab aB ");

    manager.addUrgentState(spy('w'), false);
    manager.addUrgentState(spy('x'));
    manager.addUrgentState(spy('y'), false);
    manager.addUrgentState(spy('z'), false);
    // The order x displaces w, which leaves no trace, while y and z queue up behind x. Both x and
    // y take two steps and an empty update. After the two steps of z, the ninth update polls a and
    // b again, and the tenth makes the first step of b.
    EXPECT_EQ(traceOf(10), "!X X  Y Y  Z Z ab aB ");

    highest->isWilling = true;
    // There is no "!" in the trace although b has made only one of its two steps.
    EXPECT_EQ(traceOf(1), "aA ") << "a takes over without cancelling b, and steps at once";
}

}  // namespace
}  // namespace ravel
