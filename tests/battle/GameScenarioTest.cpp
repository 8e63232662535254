#include "battle/GameScenario.h"
#include "support/TestBattle.h"

namespace ravel {
namespace {

/// Its scenes last until the test lets them go on.
struct SlowHost : BattleHost {
    std::optional<BattleStory> story(GameEngine&) override {
        const auto scene = [this](const char* name) {
            return [this, name](Callback done) {
                told += name;
                goOn = std::move(done);
            };
        };
        return BattleStory{scene("pre "), scene("after "), "node"};
    }
    void bringGoldBonus(GameEngine&, Vec2, const std::function<void(Vec2)>& given) override {
        drop = given;
    }

    std::string told;
    Callback goOn;
    std::function<void(Vec2)> drop;
};

TEST(Story, IsToldUntilItsBattleIsWonAndHoldsTheWinBack) {
    TestGame game;
    SlowHost host;
    const auto play = [&](bool isWon) {
        host.told.clear();
        GameEngine battle(game, game.stage, straightRoad(), host);
        game.run(31);
        host.goOn();
        battle.decide(isWon);
        game.run(200);
        EXPECT_EQ(battle.result().has_value(), !host.told.ends_with("after "));
        host.goOn();
        game.run(200);
        EXPECT_TRUE(battle.result());
        return host.told;
    };
    EXPECT_EQ(play(false), "pre ");
    EXPECT_EQ(play(true), "pre after ");
    EXPECT_EQ(play(true), "");
}

TEST(GoldBonus, IsPaidWhenItIsDroppedAndNothingOutlivesTheBattle) {
    TestGame game;
    SlowHost host;
    BattleSetup setup = straightRoad();
    setup.startGoldBonus = 0.5;
    {
        GameEngine battle(game, game.stage, setup, host);
        battle.addMoney(-150);
        host.drop({});
        EXPECT_EQ(battle.money(), 150);
    }
    host.drop({});
    game.run(60);
    EXPECT_EQ(host.told, "");
}

}  // namespace
}  // namespace ravel
