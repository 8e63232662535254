/*
 * Checks what the mage sends along the road, rabbits and a tornado, and the panda that accompanies
 * him. The tests with a Caster wait until the skill is ready and then let the clock run, while the
 * rabbits' pace is measured by calling sendRabbitHat directly and the pandas are read from a
 * tower's mage. Places are compared by points of the road, which on the straight one lie 10 apart.
 */
#include "battle/commands/RabbitHat.h"
#include "battle/towers/Tower.h"
#include "services/constants/BattleRules.h"
#include "support/Caster.h"

namespace ravel {
namespace {

constexpr int GREEN_GUY = 170, BIRD = 52;

TEST(GreenRabitsSpell, RabbitsRunAlongTheRoadTowardsEnemiesWhoWalkThere) {
    Caster mage(GREEN_GUY,
                R"({"name": "GreenRabitsSpell", "reloading": 60, "count": 5, "damage": 12})");
    TestBattle& test = mage.test;
    const GameUnit& bird = test.dummy({480, 400}, TEAM_ENEMY, BIRD);
    const GameUnit& beside = test.dummy({500, 440});
    EXPECT_FALSE(mage.becomesReady()) << "nobody walks a road";
    // The bird and the dummy beside the road aren't walking, so this orc is what makes the skill
    // ready. Afterwards the rabbits hurt the standing dummy just as much, 4 * 12 = 48.
    const GameUnit& orc = mage.walker(51);
    test.dummy({500, 360});
    ASSERT_TRUE(mage.castWhenReady(1));
    test.game.run(700);
    EXPECT_EQ(DUMMY_HP - orc.hp, 4 * 12);
    EXPECT_EQ(DUMMY_HP - beside.hp, 4 * 12);
    EXPECT_EQ(bird.hp, DUMMY_HP);
}

TEST(RabbitHat, SendsRabbitsThatNeedThreeTicksForEachPointOfTheRoad) {
    TestBattle test;
    sendRabbitHat(test.battle, {.from = {700, 400}, .aim = {700, 400}, .count = 2});
    const auto& units = test.battle.mcUnitsContainer->children();
    const auto isRabbit = [](const Ref<Node>& unit) {
        return dynamic_cast<const BoneSprite*>(unit.get()) != nullptr;
    };
    ASSERT_GE(test.runUntil([&] { return std::ranges::any_of(units, isRabbit); }), 0);
    // Keeps its own reference to the rabbit, so its place can still be read whatever happens to
    // the list.
    const Ref<Node> rabbit = *std::ranges::find_if(units, isRabbit);
    const float start = rabbit->x;
    // Ten points take 30 ticks and are 100 long, and x falls because rabbits run against the
    // enemies.
    test.game.run(1 + 3 * 10);  // one tick before it sets off, and ten points of the road
    EXPECT_NEAR(start - rabbit->x, 100, 0.01);
}

TEST(GreenPandaSpell, EachMageHasAPandaWhichReturnsAfterItsDeath) {
    TestBattle test(straightRoad(), skills::registerAll);
    Tower& tower = *test.battle.towerArray()[0];
    const TowerCard card(test.game.cardDefinitions, {.name = "ForestMage", .level = 9});
    struct Case {
        int level, pandaType;
    };
    GameUnit* lastPanda = nullptr;
    for (const Case& c : {Case{4, 39}, Case{5, 38}, Case{6, 37}, Case{10, 37}}) {
        tower.setLevel(card, c.level);
        // The mage is looked up again after each change of level, so the list is that of the
        // present one. The panda of the level before must be dead by then.
        const std::vector<GameUnit*>& pandas = tower.warriors()[0]->friendChildsArray;
        ASSERT_EQ(pandas.size(), 1);
        EXPECT_EQ(pandas[0]->data.type, c.pandaType);
        EXPECT_EQ(pandas[0]->team, TEAM_PLAYER);
        EXPECT_TRUE(!lastPanda || lastPanda->isDead);
        lastPanda = pandas[0];
    }
    lastPanda->death();
    const auto isBack = [&] { return !tower.warriors()[0]->friendChildsArray.empty(); };
    // The panda stays away for 300 ticks and is found on the next.
    EXPECT_EQ(test.runUntil(isBack), 301);
}

TEST(TornadoSpell, BeginsOnTheRoadAheadOfItsTargetAndOnlyOneAtATime) {
    constexpr const char* ENTRY = R"({"name": "TornadoSpell", "reloading": 60, "damage": 3})";
    Caster mage(GREEN_GUY, ENTRY);
    TestBattle& test = mage.test;
    const Path way = test.battle.way.getWay(1);
    // The tornado starts 10 points ahead of its target, so 50 gives 60, but no further than the
    // last point of the road, size - 1.
    struct Case {
        int targetPoint, startPoint;
    };
    for (const Case& c : {Case{50, 60}, Case{3, 13}, Case{way.size() - 4, way.size() - 1}}) {
        mage.man.setPosition(way.point(c.targetPoint) + Vec2{0, 60});
        GameUnit& orc = mage.walker(c.targetPoint);
        ASSERT_TRUE(mage.castWhenReady());
        test.game.run(61);
        const Ref<Node> tornado = test.game.stage.find("tornado");
        ASSERT_TRUE(tornado);
        EXPECT_LT((tornado->position() - way.point(c.startPoint)).length(), 1);
        // The reloading of 60 is long over by then, so it is the living tornado that holds back
        // the next one.
        EXPECT_FALSE(mage.becomesReady(440));
        ASSERT_GE(test.runUntil([&] { return tornado->isRemoved(); }, 20), 0);
        // The reference outlives the removal, so the last place can be read: 10 points back from
        // the start, for example from 60 to 50.
        EXPECT_LT((tornado->position() - way.point(c.startPoint - 10)).length(), 1);
        EXPECT_LT(orc.hp, DUMMY_HP);
        orc.deleteIt();
    }
}

}  // namespace
}  // namespace ravel
