/*
 * Checks the first hero's skills by letting him use one of them on his own while the test watches
 * health, money, events and the shown nodes. The fixture puts the hero at a fixed spot and enemies
 * at melee distance in front of him, so a test only picks the skill and the enemies' health.
 * Nothing casts directly: the tests run the game and wait for a result, where runUntil gives the
 * number of steps, or -1 if the condition was not met in time.
 */
#include "model/effects/EffectDefinitions.h"
#include "services/constants/BattleRules.h"
#include "services/events/BattleEvents.h"
#include "skills/Skills.h"
#include "support/TestBattle.h"

namespace ravel {
namespace {

constexpr int BIRD = 52;

struct Hero1Test : testing::Test {
    TestBattle test{straightRoad(), skills::registerAll};

    /// Adds a fighter who has just learnt this skill and uses nothing else.
    GameUnit& addHeroWith(const std::string& skill) {
        GameUnit& man = test.dummy({500, 400}, TEAM_PLAYER, KNIGHT);
        castOnly(man);
        man.rotateUnit(1);
        man.addSpells(std::array{
            Record::parse(R"({"reloading": 10, "castAnim": "cast", "name": ")" + skill + "\"}")});
        return man;
    }
    GameUnit& addInFront(double hp, int type = ORC) {
        GameUnit& man = test.dummy({500 + MELEE_DISTANCE, 400}, TEAM_ENEMY, type);
        man.hp = hp;
        return man;
    }
};

TEST_F(Hero1Test, OneShotKillsAllWeakEnemiesInFrontAndCountsThem) {
    int kills = 0, killsOfFour = 0;
    Observer& observer = test.game.observer;
    observer.addEventListener(test.battle.scope, KILL_GUN, [&](auto&&...) { ++kills; });
    observer.addEventListener(test.battle.scope, KILL_GUN_4, [&](auto&&...) { ++killsOfFour; });
    addHeroWith("Hero1ShotgunSpell");
    // The entry of this skill sets no damage, so the shot uses the default one. Reading it from
    // the definitions keeps the test right when that number changes.
    const double damage =
        test.game.effectDefinitions.withDefaults(Record().with("name", "Hero1ShotgunSpell"))
            .get<double>("damage");
    // Health equal to the damage is just low enough to die. These four raise KILL_GUN four times
    // and KILL_GUN_4 once; the bird dies of the same shot but is not counted.
    for (int i = 0; i < 4; ++i) addInFront(damage);
    const GameUnit& tough = addInFront(DUMMY_HP);
    const GameUnit& bird = addInFront(damage, BIRD);
    ASSERT_GE(test.runUntil([&] { return kills > 0; }, 100), 20);
    EXPECT_EQ(kills, 4);
    EXPECT_EQ(killsOfFour, 1);
    EXPECT_EQ(tough.hp, DUMMY_HP - damage);
    EXPECT_TRUE(bird.isDead);
    test.game.run(150);
}

TEST_F(Hero1Test, HeDoesNotShootAtAFlyerInFront) {
    addHeroWith("Hero1ShotgunSpell");
    // The bird is added before the orc here, while the test above adds it last. The orc stands
    // within reach too, yet no shot may hit him.
    addInFront(DUMMY_HP, BIRD);
    const GameUnit& orc = addInFront(DUMMY_HP);
    test.game.run(100);
    EXPECT_EQ(orc.hp, DUMMY_HP);
}

TEST_F(Hero1Test, HisKickAndHisForceStunEnemiesWhoSurviveThem) {
    for (const char* skill : {"Hero1LegHitSpell", "Hero1ForceSpell"}) {
        // With 1 health the orc dies and pays his coins; with DUMMY_HP he lives, is stunned and
        // pays nothing.
        for (const double hp : {DUMMY_HP, 1.0}) {
            test.clearField();
            addHeroWith(skill);
            const GameUnit& orc = addInFront(hp);
            const int money = test.battle.money();
            test.game.run(60);
            EXPECT_EQ(test.battle.money(), money + (hp == 1 ? orc.coinsCount : 0)) << skill;
            EXPECT_EQ(orc.isHaveCast("Stun"), hp > 1) << skill;
            EXPECT_EQ(orc.isDead, hp == 1) << skill;
            test.game.run(150);
        }
    }
}

TEST_F(Hero1Test, AnEnemyHeKickedAwayLandsEvenDuringAPause) {
    addHeroWith("Hero1LegHitSpell");
    const GameUnit& orc = addInFront(1);
    const Vec2 feet = orc.position();
    // The model leaves the ground while the unit keeps its position, so a smaller y than that of
    // the feet means that he is in the air.
    ASSERT_NE(test.runUntil([&] { return orc.model->y < feet.y - 30; }, 100), -1);
    const Token pause = test.battle.pauseGame();
    test.game.run(20);
    EXPECT_EQ(orc.model->y, feet.y);
    EXPECT_NEAR(std::abs(orc.model->x - feet.x), 60, 0.1);
}

TEST_F(Hero1Test, HisDroneDivesAtEnemiesUntilItCrashes) {
    addHeroWith("Hero1DroneSpell");
    const GameUnit& orc = test.dummy({700, 300});
    const auto findDrone = [&]() -> Ref<Node> {
        const auto& shown = test.battle.mcEffectsContainer->children();
        return shown.empty() ? nullptr : shown.front();
    };
    ASSERT_NE(test.runUntil([&] { return findDrone() != nullptr; }, 100), -1);
    // Kept in a variable because the container may show another node later, and this very drone
    // must be asked whether it was removed.
    const Ref<Node> first = findDrone();
    ASSERT_GE(test.runUntil([&] { return orc.hp < DUMMY_HP; }, 300), 30);
    const double damageOfOneCut = DUMMY_HP - orc.hp;
    ASSERT_NE(test.runUntil([&] { return first->isRemoved(); }, 2000), -1);
    // As one dive makes ten cuts at most, more damage than that proves a second dive.
    EXPECT_GT(DUMMY_HP - orc.hp, 10 * damageOfOneCut) << "no dive has more than ten cuts";
}

}  // namespace
}  // namespace ravel
