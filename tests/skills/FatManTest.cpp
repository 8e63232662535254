/*
 * Throws the fat man's bombs and rockets and checks where and when they do harm. Three tests let a
 * Caster throw; the last one leaves the throw to a tower and waits for its animation. A throw
 * passes through the swing, the flight and sometimes a delay before the blast, and the tests stop
 * the clock just before and after these moments. Some enemies are added only once the cast has
 * begun, so that they can be hit without changing the choice of target.
 */
#include "battle/towers/Tower.h"
#include "services/constants/BattleRules.h"
#include "services/constants/Clips.h"
#include "support/Caster.h"

namespace ravel {
namespace {

constexpr int FAT_MAN = 150, BIRD = 52;
constexpr int SWING = 30;  // ticks until he lets go of a bomb

TEST(FatBoomSpell, HitsTheRoadOnBothSidesOfItsTarget) {
    Caster fat(FAT_MAN, R"({"name": "FatBoomSpell", "reloading": 60, "count": 6, "damage": 10})");
    TestBattle& test = fat.test;
    const Path way = test.battle.way.getWay(1);
    const int size = way.size();
    // A blast reaches between 6 and 10 points of the road to either side.
    constexpr int OUT_OF_REACH = 12;
    // The blasts cover 20 points of the road, normally from 12 before the target to 8 after it: 50
    // gives 38 to 58. Near an end the whole stretch is shifted, not shortened, so that it stays
    // between point 5 and point size - 4: 9 gives 5 to 25.
    struct Case {
        int target, first, last;
    };
    for (const Case& c : {Case{50, 38, 58}, Case{9, 5, 25}, Case{size - 8, size - 24, size - 4}}) {
        fat.man.setPosition(way.point(c.target) + Vec2{0, 170});
        // The walker is the only enemy when the cast starts, which fixes the aim at this point of
        // the road.
        std::vector<GameUnit*> enemies{&fat.walker(c.target)};
        ASSERT_TRUE(fat.castWhenReady());
        const auto addEnemyAt = [&](int point) -> const GameUnit& {
            return *enemies.emplace_back(&test.dummy(way.point(point)));
        };
        const GameUnit& first = addEnemyAt(c.first);
        const GameUnit& last = addEnemyAt(c.last);
        const GameUnit& before = addEnemyAt(c.first - OUT_OF_REACH);
        const GameUnit& behind = addEnemyAt(c.last + OUT_OF_REACH);
        constexpr int FLIGHT = 25, EARLIEST_BLAST = 9;
        // After 30 + 25 + 9 = 64 ticks no blast may have hurt the outer two; 20 ticks later both
        // must be hurt.
        test.game.run(SWING + FLIGHT + EARLIEST_BLAST);
        EXPECT_EQ(first.hp + last.hp, 2 * DUMMY_HP);
        test.game.run(20);
        EXPECT_LT(first.hp, DUMMY_HP) << c.target;
        EXPECT_LT(last.hp, DUMMY_HP) << c.target;
        // Near the ends of the road one of the outer points isn't on it, for example 5 - 12 = -7,
        // so that side isn't checked.
        if (c.first > OUT_OF_REACH) EXPECT_EQ(before.hp, DUMMY_HP) << c.target;
        if (c.last + OUT_OF_REACH < size - 4) EXPECT_EQ(behind.hp, DUMMY_HP) << c.target;
        // Leftover enemies could draw the next throw away from its own walker.
        for (GameUnit* enemy : enemies) enemy->deleteIt();
    }
}

TEST(FatStunSpell, LeavesBombsThatExplodeLater) {
    Caster fat(FAT_MAN, R"({"name": "FatStunSpell", "reloading": 60, "count": 7, "damage": 10})");
    TestBattle& test = fat.test;
    const GameUnit& orc = test.dummy({600, 400});
    fat.man.loadSkin(ANIM_RUN);
    EXPECT_FALSE(fat.becomesReady()) << "he never throws it on the way";
    fat.man.loadSkin(ANIM_STAY);
    ASSERT_TRUE(fat.castWhenReady(1));
    // The bird comes to the very same spot as the orc, so only its flying can spare it.
    const GameUnit& bird = test.dummy({600, 400}, TEAM_ENEMY, BIRD);
    constexpr int FLIGHT = 30, FLIGHT_OF_SMALL_BOMBS = 25, LEAST_WAIT = 60;
    EXPECT_EQ(test.runUntil([&] { return orc.hp < DUMMY_HP; }), SWING + FLIGHT + 1);
    // The 85 ticks cover the flight of the small bombs and their shortest wait, so the orc has
    // still lost just the 10 of the first bomb.
    test.game.run(FLIGHT_OF_SMALL_BOMBS + LEAST_WAIT);
    EXPECT_EQ(DUMMY_HP - orc.hp, 10);
    test.game.run(32);
    // The first bomb and at least one of the seven small ones give 20, and all of them together 10
    // + 7 * 10 = 80.
    EXPECT_GE(DUMMY_HP - orc.hp, 20);
    EXPECT_LE(DUMMY_HP - orc.hp, 80);
    EXPECT_EQ(bird.hp, DUMMY_HP);
}

TEST(FatRocketSpell, TearsApartTheMostDangerousEnemyWhoPaysHisCoinsOnce) {
    Caster fat(FAT_MAN, R"({"name": "FatRocketSpell", "reloading": 60, "damage": 160})");
    TestBattle& test = fat.test;
    test.dummy({520, 400});
    GameUnit& mostDangerous = fat.walker(95);
    mostDangerous.hp = 100;
    // While the walker can't be seen, the skill must stay unready even though the other dummy is
    // in plain view.
    mostDangerous.isInvisible.setBase(true);
    EXPECT_FALSE(fat.becomesReady()) << "the others are not worth a rocket";
    mostDangerous.isInvisible.setBase(false);
    ASSERT_TRUE(fat.castWhenReady(1));
    const int money = test.battle.money();
    ASSERT_GT(test.runUntil([&] { return mostDangerous.isDead; }, 200), 25);
    // An exact match shows that neither the rocket nor the death pays the coins a second time.
    EXPECT_EQ(test.battle.money() - money, mostDangerous.coinsCount);
    EXPECT_TRUE(mostDangerous.model->isRemoved());
}

TEST(FatManTowerSpell, IsFiredByTheTowerUnlessThatIsSoldMeanwhile) {
    constexpr int SIXTH_LEVEL = 6;
    for (const bool isSold : {false, true}) {
        TestBattle test(straightRoad(), skills::registerAll);
        Tower& tower = *test.battle.towerArray()[0];
        tower.setLevel(TowerCard(test.game.cardDefinitions, {.name = "FatMan", .level = 9}),
                       SIXTH_LEVEL);
        const UnitDefinition& warrior = tower.warriors()[0]->data;
        const auto reloading = static_cast<int>(numberOf(warrior, "FatManTowerSpell", "reloading"));
        const GameUnit& orc = test.dummy(tower.spot + Vec2{380, 30});
        const auto isFiring = [&] { return tower.building().animation() == "cast"; };
        ASSERT_GT(test.runUntil(isFiring, reloading + 10), reloading / 2);
        // The sale comes after the animation has started and before anything can land, which the
        // check 18 ticks later confirms for both runs.
        if (isSold) tower.sellTower();
        test.game.run(18);
        EXPECT_EQ(orc.hp, DUMMY_HP);
        test.game.run(100);
        if (isSold) {
            EXPECT_EQ(orc.hp, DUMMY_HP);
        } else {
            // The hit may exceed the warrior's damage by a quarter, and one point is left for
            // rounding: 100 allows 100 to 126.
            EXPECT_GE(DUMMY_HP - orc.hp, warrior.damage);
            EXPECT_LE(DUMMY_HP - orc.hp, 1.25 * warrior.damage + 1);
        }
    }
}

}  // namespace
}  // namespace ravel
