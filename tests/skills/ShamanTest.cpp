/*
 * Casts three skills of the shaman and checks their effects frame by frame. A Caster supplies a
 * battle and a fighter who holds the skill under test, with the numbers given in its entry. The
 * tests wait until the skill is ready, execute it, and then let frames run while they watch hp,
 * casts and figures. Those about the fire totem share findTotems, which searches the battle's
 * units for its figure.
 */
#include "model/effects/EffectDefinitions.h"
#include "services/constants/BattleRules.h"
#include "services/constants/Clips.h"
#include "support/Caster.h"

namespace ravel {
namespace {

constexpr int SHAMAN = 190, BIRD = 52;

TEST(ShamanKaskiSpell, JumpsBackAndForthBetweenTwoEnemiesAndStunsNoFlyers) {
    Caster shaman(
        SHAMAN,
        R"({"name": "ShamanKaskiSpell", "reloading": 60, "damage": 10, "count": 8, "time": 60})");
    TestBattle& test = shaman.test;
    GameUnit& bird = test.dummy({420, 400}, TEAM_ENEMY, BIRD);
    // Without its immunity the bird could be stunned, so a missing stun further down is the doing
    // of the skill.
    bird.immunity.clear();
    // A flyer alone is no reason to cast, though the jumps hit it once a walker is there.
    EXPECT_FALSE(shaman.becomesReady());
    const GameUnit& orc = test.dummy({400, 400});
    ASSERT_TRUE(shaman.castWhenReady(1));
    EXPECT_EQ(shaman.man.leftOrRight(), -1);
    constexpr int BETWEEN_STRIKES = 20;
    EXPECT_EQ(test.runUntil([&] { return orc.hp < DUMMY_HP; }), 51 + 1);
    EXPECT_TRUE(orc.isHaveCast("Stun"));
    EXPECT_EQ(test.runUntil([&] { return bird.hp < DUMMY_HP; }), BETWEEN_STRIKES);
    EXPECT_FALSE(bird.isHaveCast("Stun"));
    // Six of the eight strikes are left and take 120 frames. The other 20 would let a ninth show
    // itself. Each enemy ends up with four strikes of 10.
    test.game.run(7 * BETWEEN_STRIKES);
    EXPECT_EQ(DUMMY_HP - orc.hp, 4 * 10);
    EXPECT_EQ(DUMMY_HP - bird.hp, 4 * 10);
}

// Knows a totem by its clip "fire". The returned pointers share ownership, so a figure stays valid
// for the test even after the battle removes it.
std::vector<Ref<Node>> findTotems(const TestBattle& test) {
    std::vector<Ref<Node>> found;
    for (const Ref<Node>& node : test.battle.mcUnitsContainer->children()) {
        const auto figure = std::dynamic_pointer_cast<BoneSprite>(node);
        if (figure && figure->hasClip("fire")) found.push_back(figure);
    }
    return found;
}

TEST(ShamanTotemSpell, ThrowsItsFireWhileTheShamanDances) {
    Caster shaman(SHAMAN,
                  R"({"name": "ShamanTotemSpell", "reloading": 60, "damage": 200, "count": 3})");
    TestBattle& test = shaman.test;
    shaman.man.setPosition({520, 460});
    GameUnit& guard = test.dummy({500, 400});
    EXPECT_FALSE(shaman.becomesReady()) << "nobody walks a road";
    guard.deleteIt();
    const GameUnit& orc = shaman.walker(45);
    ASSERT_TRUE(shaman.castWhenReady(1));
    test.game.run(20);
    ASSERT_EQ(findTotems(test).size(), 1);
    // The totem stands on the road, at the shaman's x but not at his y of 460.
    EXPECT_EQ(findTotems(test)[0]->position(), Vec2(520, 400));
    EXPECT_EQ(shaman.man.currentAnim, "dance");
    // Calls execute in each frame, as it returns true when the dance is over. More than 50 frames
    // must pass, which rules out the -1 of a dance that doesn't end.
    ASSERT_GT(test.runUntil([&] { return shaman.spell().execute(); }, 500), 50);
    test.game.run(26);
    EXPECT_EQ(DUMMY_HP - orc.hp, 3 * 200);
    ASSERT_GE(test.runUntil([&] { return findTotems(test).empty(); }, 120), 0);
    EXPECT_FALSE(shaman.becomesReady(59)) << "he reloads from when it is gone";
    EXPECT_TRUE(shaman.becomesReady(10));
}

TEST(ShamanTotemSpell, GrowsWithTheBattlesSpeedAndEvenDuringAPause) {
    struct Case {
        Speed speed;
        bool isPaused;
        // How long the totem grows, from when it appears until its figure plays.
        int frames;
    };
    for (const Case& c : {Case{Speed::Slow, false, 150}, Case{Speed::Normal, false, 30},
                          Case{Speed::Double, false, 15}, Case{Speed::Normal, true, 30}}) {
        Caster shaman(SHAMAN, R"({"name": "ShamanTotemSpell", "reloading": 60})");
        TestBattle& test = shaman.test;
        shaman.walker(50);
        ASSERT_TRUE(shaman.castWhenReady());
        test.battle.setSpeed(c.speed);
        ASSERT_NE(test.runUntil([&] { return !findTotems(test).empty(); }), -1);
        const auto totem = std::dynamic_pointer_cast<BoneSprite>(findTotems(test)[0]);
        // Declared outside the if because the pause lasts as long as its token, here until the end
        // of the round.
        Token pause;
        if (c.isPaused) pause = test.battle.pauseGame();
        EXPECT_NEAR(test.runUntil([&] { return totem->isPlaying(); }), c.frames, 1);
    }
}

TEST(ShamanTotemSpell, DisappearsIfTheShamanDiesOrIsInterrupted) {
    for (const bool isDead : {false, true}) {
        Caster shaman(SHAMAN, R"({"name": "ShamanTotemSpell", "reloading": 60})");
        shaman.walker(50);
        ASSERT_TRUE(shaman.castWhenReady());
        shaman.test.game.run(100);
        ASSERT_EQ(findTotems(shaman.test).size(), 1);
        if (isDead)
            shaman.man.death();
        else
            shaman.spell().cancel();
        // A cancelled skill must report at once that it is done. A dead shaman isn't asked.
        EXPECT_TRUE(isDead || shaman.spell().execute());
        shaman.test.game.run(100);
        EXPECT_TRUE(findTotems(shaman.test).empty());
    }
}

TEST(ShamanVoodooSpell, WeakensEnemiesAroundItsTotemRepeatedly) {
    struct Case {
        // Text, because it is pasted into the entry. 50 is taken as hp, while 0.5 takes half of
        // the orc's 1000.
        const char* damage;
        double lostHp;  ///< what a pulse would take from an enemy who isn't weakened
    };
    for (const Case& c : {Case{"0", 0}, Case{"50", 50}, Case{"0.5", 500}}) {
        Caster shaman(SHAMAN, R"({"name": "ShamanVoodooSpell", "reloading": 60, "time": 90,
                                  "castTime": 270, "range": 150, "damage": )" +
                                  std::string(c.damage) + "}");
        TestBattle& test = shaman.test;
        GameUnit& orc = test.dummy({560, 400});
        orc.hp = 1000;
        orc.isInvisible.setBase(true);
        EXPECT_FALSE(shaman.becomesReady());
        orc.isInvisible.setBase(false);
        ASSERT_TRUE(shaman.castWhenReady(1));
        const GameUnit& bird = test.dummy({660, 400}, TEAM_ENEMY, BIRD);
        test.game.run(15);
        // The totem must go on without him: the first pulse is due 60 frames after the cast, 15 of
        // which have passed.
        shaman.man.death();
        const auto isWeak = [&] { return bird.isHaveCast("Voodoo"); };
        EXPECT_NEAR(test.runUntil(isWeak), 60 - 15, 3);
        const double weakness = test.game.effectDefinitions.cast("Voodoo").count;
        // The first pulse already hits harder by the weakness it brings, so it weakens before it
        // hurts.
        EXPECT_NEAR(1000 - orc.hp, c.lostHp * (1 + weakness), c.lostHp / 100);
        constexpr int MORE_PULSES = 3, BETWEEN_PULSES = 20, TIME_OF_EFFECT = 270;
        // Three more pulses renew the effect, and the last one then runs out: 3 * 20 + 270 + 1 =
        // 331 frames.
        EXPECT_EQ(test.runUntil([&] { return !isWeak(); }),
                  MORE_PULSES * BETWEEN_PULSES + TIME_OF_EFFECT + 1);
    }
}

}  // namespace
}  // namespace ravel
