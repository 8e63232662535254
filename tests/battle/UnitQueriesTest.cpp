/*
 * Checks how units are chosen: by a query with a side, radius, order and limit, by chains that
 * pass from one enemy to the next, and by a fighter looking for a target. Units are placed so that
 * one wrong comparison or a different order of steps changes the result, and lists are compared
 * with their order.
 */
#include "battle/ai/Conditions.h"
#include "battle/commands/UnitQueries.h"
#include "services/constants/BattleRules.h"
#include "services/constants/DamageType.h"
#include "support/TestBattle.h"

namespace ravel {
namespace {

using Units = std::vector<GameUnit*>;

TEST(UnitQueries, SelectBySideAndRadiusThenSortThenLimitThenFilter) {
    TestBattle test;
    const Vec2 centre{500, 400};  // every unit's heart is 20 above its feet
    GameUnit* far = &test.dummy({500, 500});
    GameUnit* behind = &test.walker(ORC, 45);
    GameUnit* near = &test.dummy({505, 400});
    GameUnit* ahead = &test.walker(ORC, 54);
    GameUnit* knight = &test.dummy({500, 400}, TEAM_PLAYER);
    test.dummy(centre).death();
    ahead->isFlying.setBase(true);

    // The heart of `far` is 80 from the centre, so radius 81 finds it and 80 doesn't. The feet of
    // `near` are 5 away but its heart about 20.6, hence the two cases with radius 10. In the last
    // case the limit leaves `ahead` and `behind`, and then the flyer is dropped without a
    // replacement.
    const std::pair<UnitQuery, Units> cases[]{
        {{.centre = centre, .radius = 81}, {far, behind, near, ahead}},
        {{.centre = centre, .radius = 80}, {behind, near, ahead}},
        {{.centre = centre, .radius = 10, .isHarts = false}, {near}},
        {{.centre = centre, .radius = 10}, {}},
        {{.centre = centre, .radius = 81, .isFriend = true}, {knight}},
        {{.centre = centre, .radius = 30, .team = UnitQuery::EVERYBODY}, {near, knight}},
        {{.centre = centre, .radius = 81, .order = UnitOrder::Nearest}, {near, ahead, behind, far}},
        {{.centre = centre, .radius = 81, .order = UnitOrder::Danger}, {ahead, behind, near, far}},
        {{.centre = centre, .radius = 81, .order = UnitOrder::Danger, .count = 2, .noFlying = true},
         {behind}},
    };
    for (std::size_t i = 0; i < std::size(cases); ++i) {
        const auto& [query, expected] = cases[i];
        EXPECT_EQ(findUnits(test.battle, query), expected) << "case " << i;
    }
}

TEST(UnitQueries, AnAreaHitReachesOnlyTheUnitsThatWereThereWhenItBegan) {
    TestBattle test;
    const Units present{&test.dummy({100, 100}), &test.dummy({110, 100})};
    const UnitQuery aroundThem{.centre = {100, 100}, .radius = 50};
    const UnitQuery emptyPlace{.centre = {800, 100}, .radius = 50};
    Units hit;
    EXPECT_TRUE(bigBumCommand(test.battle, aroundThem, [&](GameUnit& unit) {
        hit.push_back(&unit);
        // The blow on the first unit kills the second, which must still be hit, and adds a
        // newcomer, which must not be.
        present[1]->death();
        test.dummy({100, 100});
    }));
    EXPECT_EQ(hit, present);
    EXPECT_FALSE(bigBumCommand(test.battle, emptyPlace, [](GameUnit&) { FAIL(); }));
}

TEST(UnitQueries, AChainHitsNobodyTwiceButABouncingHitDoes) {
    TestBattle test;
    const GameUnit& mage = test.dummy({0, 0}, TEAM_PLAYER);
    GameUnit* left = &test.dummy({100, 100});
    GameUnit* right = &test.dummy({260, 100});
    GameUnit* middle = &test.dummy({180, 100});
    constexpr int COUNT = 5;
    constexpr float DISTANCE = 100;
    // `right` is 160 from `left`, beyond the 100 allowed, so it is reached through `middle`. The
    // chain ends after three of five hits, as nobody new is left.
    EXPECT_EQ(getMultyEnemys(mage, *left, COUNT, DISTANCE), (Units{left, middle, right}));
    right->death();
    EXPECT_EQ(getMultyEnemysKaski(mage, *left, COUNT, DISTANCE),
              (Units{left, middle, left, middle, left}));
    // The dead first target is still returned, but the chain doesn't go on to `middle`, just 80
    // away.
    EXPECT_EQ(getMultyEnemys(mage, *right, COUNT, DISTANCE), Units{right});
}

TEST(UnitQueries, ShootersPreferTargetsThatSwordsCannotReach) {
    TestBattle test;
    // The invisible orc is the furthest along the road and would be the first choice, yet all
    // three shooters and swordsmen must ignore him.
    test.walker(ORC, 54).isInvisible.setBase(true);
    GameUnit& plain = test.walker(ORC, 53);
    GameUnit& spirit = test.walker(ORC, 52);
    GameUnit& flyer = test.walker(ORC, 51);
    spirit.isSpirit = true;
    flyer.isFlying.setBase(true);
    for (const auto& [type, damageType, target] : {std::tuple(KNIGHT, DamageType::PHYS, &plain),
                                                   {ELF, DamageType::PHYS, &flyer},
                                                   {ELF, DamageType::MAGIC, &spirit}}) {
        GameUnit& man = test.dummy({510, 390}, TEAM_PLAYER, type);
        man.damageType = damageType;
        EXPECT_TRUE(ifFindTarget(man));
        EXPECT_EQ(man.currentTarget, target);
    }
}

}  // namespace
}  // namespace ravel
