/*
 * Fires rockets at motionless orcs and checks whom they hit, in which order, and when they burst.
 * Most tests share a helper that launches one shot from a fixed point, collects the units reported
 * by its hit callback and runs the battle until the rocket layer is empty. It blocks until then,
 * so whatever should happen during the flight must be scheduled beforehand. The last test uses the
 * same layer for a rising text.
 */
#include "battle/ai/AIManager.h"
#include "battle/commands/Rocket.h"
#include "battle/units/HpOut.h"
#include "model/effects/EffectDefinitions.h"
#include "services/constants/BattleRules.h"
#include "support/TestBattle.h"

namespace ravel {
namespace {

constexpr int HITS_ONE = 25, HITS_ALL = 44;  // keys of data/effects/projectiles.json

class Rockets : public testing::Test, public TestBattle {
protected:
    /// An orc who stands still, but can be killed.
    GameUnit& standingOrc(Vec2 place) {
        GameUnit& orc = put(ORC, TEAM_ENEMY, place);
        // An AI without states gives him nothing to do, so he stays where the test put him.
        orc.unitAiManager.set(this, std::make_shared<AIManager>(StateList{}));
        return orc;
    }
    /// Returns the ticks from the start of the rocket until it has burst.
    int fireAndCountTicks(RocketShot shot) {
        // Each launch starts with an empty list, so hits of an earlier shot don't count for this
        // one.
        hitUnits.clear();
        shot.from = {300, 380};
        shot.onHit = [this](GameUnit& unit, Vec2) { hitUnits.push_back(&unit); };
        battle.createRocket(std::move(shot));
        // Waits for the whole layer to be empty, so nothing else may be left in it by a test.
        return runUntil([&] { return battle.mcFireBallsLevel->children().empty(); });
    }

    std::vector<GameUnit*> hitUnits;
};

TEST_F(Rockets, OfEveryKindReachTheirTargetFromEitherSideAndLeaveNoEffects) {
    GameUnit& orc = standingOrc({500, 400});
    const std::size_t before = battle.mcEffectsContainer->children().size();
    for (const auto& [kind, definition] : game.effectDefinitions.projectiles()) {
        for (const float angle : {90.F, -90.F}) {
            const int ticksInTheAir =
                fireAndCountTicks({.kind = kind, .startAngle = angle, .target = &orc});
            // A rocket that misses bursts after 301 ticks, as a test below shows, so a smaller
            // number means that it ended by hitting.
            EXPECT_LT(ticksInTheAir, 301) << kind;
            EXPECT_EQ(hitUnits, std::vector{&orc}) << kind;
        }
    }
    game.run(100);
    EXPECT_EQ(battle.mcEffectsContainer->children().size(), before);
}

TEST_F(Rockets, HitOneEnemyUnlessTheirKindHitsAll) {
    GameUnit& first = standingOrc({505, 400});
    GameUnit& second = standingOrc({500, 400});
    // The knight stands exactly on the target but belongs to the player, so neither kind of rocket
    // may hit him. He shares the orc's idle AI and doesn't start a fight.
    put(KNIGHT, TEAM_PLAYER, {500, 400}).unitAiManager.setBase(first.unitAiManager);
    EXPECT_LE(fireAndCountTicks({.kind = HITS_ONE, .startAngle = 90, .target = &second}), 20);
    // The shot was aimed at the second orc, yet the first, 5 points away, takes the hit. A target
    // has no precedence over another enemy within reach.
    EXPECT_EQ(hitUnits, std::vector{&first});
    fireAndCountTicks({.kind = HITS_ALL, .startAngle = 90, .target = &second});
    EXPECT_EQ(hitUnits, (std::vector{&first, &second}));
}

TEST_F(Rockets, TakeAnotherTargetOrFlyOnToWhereTheirTargetDied) {
    GameUnit& orc = standingOrc({500, 400});
    GameUnit& other = standingOrc({200, 100});
    // Kills the target in mid-flight. The rocket must turn to the other orc, although he stands
    // far off on the other side of its start.
    battle.scope.after(ticks(5), [&] { orc.death(); });
    fireAndCountTicks({.kind = HITS_ONE, .startAngle = 90, .target = &orc});
    EXPECT_EQ(hitUnits, std::vector{&other});

    const Ref<Node> image = std::make_shared<Group>();
    battle.scope.after(ticks(5), [&] { other.death(); });
    // No enemy is left once this target dies, so the rocket flies on to his last place. The test
    // keeps its own reference to the image and can still read the position after the burst.
    fireAndCountTicks({.target = &other, .image = image});
    EXPECT_LT((image->position() - other.hartPoint()).length(), 20);
}

TEST_F(Rockets, HitInReverseOrderIfTheyArriveTogether) {
    GameUnit& orc = standingOrc({500, 400});
    std::vector<int> hits;
    // Both shots start in the same tick from the same point, so they arrive together. The later
    // one reports its hit first.
    for (const int shot : {1, 2}) {
        battle.createRocket({.kind = HITS_ONE,
                             .from = {300, 380},
                             .startAngle = 90,
                             .target = &orc,
                             .onHit = [&hits, shot](GameUnit&, Vec2) { hits.push_back(shot); }});
    }
    game.run(40);
    EXPECT_EQ(hits, (std::vector{2, 1}));
}

TEST_F(Rockets, BurstAfterThreeHundredTicksWithoutAHit) {
    const Vec2 farAway{9000, 0};
    EXPECT_EQ(fireAndCountTicks({.targetPoint = farAway}), 301);
}

TEST_F(Rockets, ATextRisesForSixtyTicks) {
    const Ref<Group> text =
        battle.createHpOut(*battle.mcFireBallsLevel, {0, 100}, RisingText::coins(12));
    game.run(30);
    EXPECT_EQ(text->alpha, 1);
    game.run(30);
    // It has risen from 100 to 40 in 60 ticks, one point per tick on average. It is still there
    // after the sixtieth and goes with the next one.
    EXPECT_EQ(text->y, 40);
    EXPECT_FALSE(text->isRemoved());
    game.frame();
    EXPECT_TRUE(text->isRemoved());
}

}  // namespace
}  // namespace ravel
