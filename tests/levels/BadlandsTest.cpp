// Checks the scripts of the Badlands: the protest, the brewery, and the pad that makes units
// disappear.
#include "battle/heroes/HeroManager.h"
#include "levels/ScriptedBattle.h"

namespace ravel {
namespace {

// The tests below place units relative to this point: one 45 below it is swallowed, one 55 below
// it is not.
constexpr Vec2 PAD{552, 341};
constexpr int BIRD = 52;

TEST(Protest, GivesOnePlacardToAGroupOfOrcs) {
    ScriptedBattle test("NewOne7");
    // Creates an orc and announces it by hand, then looks for the placard in its model.
    const auto arrivesWithPlacard = [&test] {
        GameUnit& orc = test.dummy({500, 400});
        test.game.observer.dispatchEvent(ENEMY_CREATED, orc);
        return orc.model->find("placard") != nullptr;
    };
    EXPECT_TRUE(arrivesWithPlacard());
    EXPECT_FALSE(arrivesWithPlacard());
    test.run(80);
    EXPECT_FALSE(arrivesWithPlacard());
    // Only 20 ticks after an orc was refused, the next one gets a placard. So the pause, which is
    // longer than 80, counts from the last placard and isn't prolonged by orcs that come in
    // between.
    test.run(20);
    EXPECT_TRUE(arrivesWithPlacard());
}

TEST(Brewery, MakesSoldiersSickAndOrcsSleepButAffectsNoFlyers) {
    ScriptedBattle test("Brevery");
    const GameUnit& knight = test.dummy({500, 380}, TEAM_PLAYER, KNIGHT);
    const GameUnit& orc = test.dummy({520, 390});
    // Stands within 25 of both others, so it can't be spared merely because of its place.
    const GameUnit& bird = test.dummy({510, 400}, TEAM_PLAYER, BIRD);
    int ticksSick = 0, ticksAsleep = 0;
    for (int tick = 0; tick < 8000; ++tick) {
        test.game.frame();
        if (knight.isHaveCast("Vomiting")) ++ticksSick;
        if (orc.isHaveCast("Stun")) ++ticksAsleep;
        // Checked in each frame, as a wrong effect could be over by the end.
        ASSERT_FALSE(knight.isHaveCast("Stun") || orc.isHaveCast("Vomiting"));
        ASSERT_FALSE(bird.isHaveCast("Stun") || bird.isHaveCast("Vomiting"));
    }
    EXPECT_GT(ticksSick, 100);
    EXPECT_GT(ticksAsleep, 3 * ticksSick);
}

TEST(TeleportPad, SwallowsOneUnitForEachCharge) {
    ScriptedBattle test("QOM");
    const int coins = test.battle.money();
    GameUnit& first = test.dummy(PAD);
    GameUnit& second = test.dummy(PAD + Vec2{0, 45}, TEAM_PLAYER, KNIGHT);
    GameUnit& beside = test.dummy(PAD + Vec2{0, 55});
    // A charge takes about 150 ticks: the first unit vanishes between ticks 149 and 152, the
    // second between 300 and 305. The pad takes either team, and the player earns no coins for it.
    test.run(149);
    EXPECT_FALSE(first.isDead);
    test.run(3);
    EXPECT_TRUE(first.isDead);
    test.run(148);
    EXPECT_FALSE(second.isDead);
    test.run(5);
    EXPECT_TRUE(second.isDead);
    test.run(1000);
    EXPECT_FALSE(beside.isDead);
    EXPECT_EQ(test.battle.money(), coins);
}

TEST(TeleportPad, IsBlockedByAHero) {
    ScriptedBattle test("QOM");
    GameUnit& hero = test.dummy(PAD, TEAM_PLAYER, KNIGHT);
    GameUnit& orc = test.dummy(PAD);
    hero.isHero = true;
    // Long enough for two charges, yet the hero protects the orc beside him as well.
    test.run(400);
    EXPECT_FALSE(hero.isDead || orc.isDead);
    hero.setPosition({100, 100});
    // The pad has stayed charged while it was blocked, so it needs no further 150 ticks.
    test.run(2);
    EXPECT_TRUE(orc.isDead);
}

/// If these orcs stayed where the drones set them down, a player without soldiers could never win.
TEST(TeleportPad, SendsTheOrcsOfItsDronesDownTheRoad) {
    ScriptedBattle test("QOM");
    test.announce(1);
    test.run(130);
    // Without this check, an empty field would fulfil the condition below at once.
    ASSERT_EQ(test.battle.manArray().size(), 5);
    EXPECT_GE(test.runUntil([&] { return test.battle.manArray().empty(); }), 0);
}

}  // namespace
}  // namespace ravel
