/*
 * Runs attack commands outside the AI and checks whom they hurt, by how much and in which tick.
 * Commands are built from small JSON records and executed by units placed by hand, after which the
 * battle runs frame by frame while health is compared with its initial value. The table gives the
 * time at which each command hits, and the tests of arrows rely on the 25 ticks found there. One
 * further test goes through a whole attack order and collects the damage from the battle's events.
 */
#include <set>

#include "battle/ai/AttackCommands.h"
#include "battle/ai/States.h"
#include "battle/ai/UnitOrders.h"
#include "services/constants/BattleRules.h"
#include "services/events/BattleEvents.h"
#include "support/TestBattle.h"

namespace ravel {
namespace {

constexpr int BOMB_GIRL = 1006;

// The keys are pasted into the JSON text as they are, so they must begin with a comma: the name
// AtMelleSplash and the keys `, "range": 125` give {"command": "AtMelleSplash", "range": 125}.
AttackCommand commandOf(const std::string& name, const std::string& keys = {}) {
    return AttackCommand(Record::parse(R"({"command": ")" + name + '"' + keys + "}"));
}

// The initial values, tick -1 and damage 0, mean that the unit was not hurt. The comparison is
// exact, so the expected damage must be exact as well.
struct Wound {
    int tick = -1;
    double damage = 0;
    bool operator==(const Wound&) const = default;
    friend std::ostream& operator<<(std::ostream& out, const Wound& wound) {
        return out << wound.damage << " at tick " << wound.tick;
    }
};

/// Returns what each unit loses within the next 100 ticks, and the tick of its last loss.
std::vector<Wound> watchWounds(TestBattle& test, const std::vector<GameUnit*>& units) {
    std::vector<Wound> wounds(units.size());
    // Health is read before the frame is run, so tick 0 means that execute() itself did the
    // damage, and tick 25 that 25 frames had passed.
    for (int tick = 0; tick < 100; ++tick) {
        for (std::size_t i = 0; i < units.size(); ++i) {
            // Measured from DUMMY_HP, so the units must be dummies that were unhurt when the
            // command was executed.
            const double lostHp = DUMMY_HP - units[i]->hp;
            // The damage is the total so far. A second hit would raise it and move the tick, so a
            // unit that is hit twice can't pass for one that is hit once.
            if (lostHp > wounds[i].damage) wounds[i] = {tick, lostHp};
        }
        test.game.frame();
    }
    return wounds;
}

TEST(AttackCommands, ABlowLeavesABloodstainOnTheGroundAtTheVictimsFeet) {
    TestBattle test;
    GameUnit& knight = test.dummy({300, 400}, TEAM_PLAYER, KNIGHT);
    commandOf("AtMelle").execute(knight, &test.dummy({346, 400}));
    // The last child is the one added most recently, here by the blow.
    const Node& stain = *test.battle.mcBackContainer->children().back();
    // The knight strikes from the left, and the stain lies beyond his victim, at the same height.
    EXPECT_GT(stain.x, 346);
    EXPECT_EQ(stain.y, 400);
}

TEST(AttackCommands, EachHitsItsOwnVictimsAfterItsOwnTime) {
    struct Case {
        const char* command;
        const char* keys;
        std::vector<Wound> wounds;  // of the target, its neighbour, a flyer and a distant enemy
    };
    const Wound none;
    // With a count of 5 the lightning reaches the next enemy every 5 ticks and keeps nine tenths
    // of its damage: 100, 90, 81 and 72.9, which is lost as 73. Bombs spare the flyer, whereas the
    // splash hits it too.
    const Case cases[]{
        {"AtMelleSplash", R"(, "range": 125)", {{0, 100}, {0, 100}, {0, 100}, none}},
        {"AtDistArrow", "", {{25, 100}, none, none, none}},
        {"AtDistArrow",
         R"(, "isAxe": true, "skin": "arrows/AxeWerewolf")",
         {{25, 100}, none, none, none}},
        {"AtDistBomb", "", {{30, 100}, {30, 100}, none, none}},
        {"AtDistGirlBomb", "", {{25, 100}, {25, 100}, none, none}},
        {"AtDistLight", "", {{0, 100}, none, none, none}},
        {"AtDistLightUp", R"(, "isShowEffect": true)", {{12, 100}, none, none, none}},
        {"AtDistMultyLight", "", {{2, 100}, none, none, none}},
        {"AtDistMultyLight", R"(, "count": 5)", {{2, 100}, {7, 90}, {12, 81}, {17, 73}}},
        {"SayText", "", {none, none, none, none}},
    };
    TestBattle test;
    for (const Case& attack : cases) {
        test.clearField();
        GameUnit& man = test.dummy({200, 200}, TEAM_PLAYER, BOMB_GIRL);
        // Measured from the point where shots start and not from the man's feet, so the flight is
        // 100 long whatever the unit's shape.
        const Vec2 place = man.firePoint() + Vec2{100, 0};
        GameUnit& target = test.dummy(place);
        GameUnit& neighbour = test.dummy(place + Vec2{10, 0});
        GameUnit& flyer = test.dummy(place + Vec2{20, 0});
        GameUnit& farOff = test.dummy(place + Vec2{200, 0});
        flyer.isFlying.setBase(true);
        // A comrade on the very spot of the target would be hurt by any area damage that ignored
        // teams.
        const GameUnit& comrade = test.dummy(place, TEAM_PLAYER);
        const std::size_t effects = test.battle.mcEffectsContainer->children().size();

        commandOf(attack.command, attack.keys).execute(man, &target, 100);
        const std::vector<Wound> wounds = watchWounds(test, {&target, &neighbour, &flyer, &farOff});
        EXPECT_EQ(wounds, attack.wounds) << attack.command << attack.keys;
        EXPECT_EQ(comrade.hp, DUMMY_HP) << attack.command;
        // Whatever a command showed must have been removed again after the 100 ticks.
        EXPECT_EQ(test.battle.mcEffectsContainer->children().size(), effects) << attack.command;
    }
}

TEST(AttackCommands, AnArrowIsAimedAheadOfAWalkerAndMissesHimIfHeStops) {
    for (const bool stops : {false, true}) {
        TestBattle test;
        GameUnit& elf = test.dummy({300, 300}, TEAM_PLAYER, ELF);
        GameUnit& orc = test.walker(ORC, 20);
        orc.speed.setBase(3);
        test.game.run(40);
        commandOf("AtDistArrow").execute(elf, &orc, 10);
        // The arrow has to do its damage even though its shooter has left the field.
        elf.deleteIt();
        // The stun of 60 outlasts the 26 ticks of the flight, so the orc is still short of the
        // point aimed at when the arrow lands.
        if (stops) orc.addUrgentState(StunState(orc, 60));
        test.game.run(26);
        EXPECT_EQ(orc.maxHp - orc.hp, stops ? 0 : 10);
    }
}

TEST(AttackCommands, AnArrowIsAimedAtThePlaceWhereAWalkerHasJustDied) {
    TestBattle test;
    GameUnit& elf = test.dummy({300, 300}, TEAM_PLAYER, ELF);
    GameUnit& orc = test.walker(ORC, 20);
    test.game.run(40);
    orc.death();
    // Stands exactly where the orc died. An arrow aimed ahead of the dead walker, as if he were
    // still on his way, would miss this unit.
    const GameUnit& successor = test.dummy(orc.position());
    commandOf("AtDistArrow").execute(elf, &orc, 10);
    test.game.run(26);
    EXPECT_EQ(successor.hp, DUMMY_HP - 10);
}

TEST(AttackCommands, AfterAnOrderAShooterRollsHisDamageOnceAndASwordsmanForEachBlow) {
    for (const int type : {ELF, KNIGHT}) {
        TestBattle test;
        GameUnit& man = test.dummy({300, 200}, TEAM_PLAYER, type);
        // With such a large base two rolls are unlikely to be equal. This matters because the set
        // counts different values, not blows.
        man.damage.setBase(1000);
        std::set<int> rolledDamages;
        test.game.observer.addEventListener(
            test.battle.scope, EVENT_DAMAGE,
            [&](const auto& damage) { rolledDamages.insert(damage.count); });
        attackTargetCommand(man, test.dummy({500, 200}));
        test.game.run(400);
        if (type == ELF)
            EXPECT_EQ(rolledDamages.size(), 1);
        else
            EXPECT_GT(rolledDamages.size(), 3);
    }
}

TEST(AttackCommands, RejectUnknownCommandsAndKeys) {
    EXPECT_THROW(commandOf("AtDistSpoon"), DataError);
    // The key isAxe is valid for AtDistArrow, so keys are checked for each command and not against
    // one common list.
    EXPECT_THROW(commandOf("AtDistBomb", R"(, "isAxe": true)"), DataError);
}

}  // namespace
}  // namespace ravel
