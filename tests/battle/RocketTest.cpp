#include "battle/ai/AIManager.h"
#include "battle/commands/Rocket.h"
#include "battle/units/HpOut.h"
#include "model/effects/EffectDefinitions.h"
#include "services/constants/BattleRules.h"
#include "support/TestBattle.h"

namespace ravel {
namespace {

class Rockets : public testing::Test, public TestBattle {
protected:
    /// One who stands still, and can die.
    GameUnit& mortal(Vec2 place) {
        GameUnit& orc = put(ORC, TEAM_ENEMY, place);
        orc.unitAiManager.set(this, std::make_shared<AIManager>(StateList{}));
        return orc;
    }
    /// The ticks until it has burst.
    int fire(RocketShot shot) {
        hit.clear();
        shot.from = {300, 380};
        shot.onHit = [this](GameUnit& unit, Vec2) { hit.push_back(&unit); };
        battle.createRocket(std::move(shot));
        return runUntil([&] { return battle.mcFireBallsLevel->children().empty(); });
    }

    std::vector<GameUnit*> hit;
};

TEST_F(Rockets, EveryKindFindsItsTargetFromEitherSideAndClearsUp) {
    GameUnit& orc = mortal({500, 400});
    const std::size_t before = battle.mcEffectsContainer->children().size();
    for (const auto& [kind, definition] : game.effectDefinitions.projectiles()) {
        for (const float angle : {90.F, -90.F}) {
            EXPECT_LT(fire({.kind = kind, .startAngle = angle, .target = &orc}), 301) << kind;
            EXPECT_EQ(hit, std::vector{&orc}) << kind;
        }
    }
    game.run(100);
    EXPECT_EQ(battle.mcEffectsContainer->children().size(), before);
}

TEST_F(Rockets, HitOneEnemyUnlessTheirKindHitsAll) {
    GameUnit& first = mortal({505, 400});
    GameUnit& second = mortal({500, 400});
    put(KNIGHT, TEAM_PLAYER, {500, 400}).unitAiManager.setBase(first.unitAiManager);
    EXPECT_LE(fire({.kind = 25, .startAngle = 90, .target = &second}), 20);
    EXPECT_EQ(hit, std::vector{&first});
    fire({.kind = 44, .startAngle = 90, .target = &second});
    EXPECT_EQ(hit, (std::vector{&first, &second}));
}

TEST_F(Rockets, TakeAnotherTargetOrFlyOnToWhereTheirsDied) {
    GameUnit& orc = mortal({500, 400});
    GameUnit& other = mortal({200, 100});
    battle.scope.after(ticks(5), [&] { orc.death(); });
    fire({.kind = 25, .startAngle = 90, .target = &orc});
    EXPECT_EQ(hit, std::vector{&other});

    const Ref<Node> image = std::make_shared<Group>();
    battle.scope.after(ticks(5), [&] { other.death(); });
    fire({.target = &other, .image = image});
    EXPECT_LT((image->position() - other.hartPoint()).length(), 20);
}

TEST_F(Rockets, ThatArriveTogetherHitNewestFirst) {
    GameUnit& orc = mortal({500, 400});
    std::vector<int> order;
    for (const int shot : {1, 2}) {
        battle.createRocket({.kind = 25,
                             .from = {300, 380},
                             .startAngle = 90,
                             .target = &orc,
                             .onHit = [&order, shot](GameUnit&, Vec2) { order.push_back(shot); }});
    }
    game.run(40);
    EXPECT_EQ(order, (std::vector{2, 1}));
}

TEST_F(Rockets, BurstOfOldAge) { EXPECT_EQ(fire({.targetPoint = Vec2{9000, 0}}), 301); }

TEST_F(Rockets, ATextRisesForSixtyTicks) {
    const Ref<Group> text = battle.createHpOut({0, 100}, RisingText::coins(12));
    game.run(30);
    EXPECT_EQ(text->alpha, 1);
    game.run(30);
    EXPECT_EQ(text->y, 40);
    EXPECT_FALSE(text->isRemoved());
    game.frame();
    EXPECT_TRUE(text->isRemoved());
}

}  // namespace
}  // namespace ravel
