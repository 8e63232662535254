/*
 * Checks a mage's electric stun by dealing hits directly, and his crowd strike by letting a
 * tower's warrior fight. The second test adds enemies in two groups, so that the skill first stays
 * idle and then fires, and reads the tower's cooldown as the sign that it has fired.
 */
#include "battle/towers/Tower.h"
#include "services/constants/BattleRules.h"
#include "skills/Skills.h"
#include "support/TestBattle.h"

namespace ravel {
namespace {

TEST(NarutoStunSpell, StunsEnemiesOnTheGroundButNoFlyers) {
    constexpr int MAGE = 160, BIRD = 52;
    TestBattle test(straightRoad(), skills::registerAll);
    GameUnit& mage = test.dummy({500, 400}, TEAM_PLAYER, MAGE);
    mage.addSpells(
        std::array{Record::parse(R"({"name": "NarutoStunSpell", "chance": 1, "time": 30})")});
    GameUnit& orc = test.dummy({550, 400});
    GameUnit& bird = test.dummy({550, 400}, TEAM_ENEMY, BIRD);
    // Without immunities, a missing stun can only come from the spell itself sparing flyers.
    bird.immunity.clear();
    for (GameUnit* man : {&orc, &bird}) mage.setDamage(*man, {.damage = 1});
    EXPECT_TRUE(orc.isHaveCast("StunElectric"));
    EXPECT_FALSE(bird.isHaveCast("StunElectric"));
}

TEST(NarutoUlt, StrikesEachOfACrowdOnceAndThenItsTowerRests) {
    TestBattle test(straightRoad(), skills::registerAll);
    Tower& tower = *test.battle.towerArray()[0];
    tower.setLevel(TowerCard(test.game.cardDefinitions, {.name = "Naruto", .level = 9}), 1);
    GameUnit& mage = *tower.warriors()[0];
    mage.addSpells(std::array{
        Record::parse(R"({"name": "NarutoUlt", "reloading": 100, "damage": 10000, "count": 6})")});
    const auto hasFired = [&] { return tower.coolDown > 0; };
    std::vector<GameUnit*> crowd;
    const auto addEnemy = [&] { crowd.push_back(&test.dummy({550 + 20.F * crowd.size(), 600})); };
    for (int enemy = 0; enemy < 4; ++enemy) addEnemy();
    // Four enemies are too few to start the skill, even in 200 ticks; eight are enough.
    EXPECT_EQ(test.runUntil(hasFired, 200), -1);

    for (int enemy = 0; enemy < 4; ++enemy) addEnemy();
    EXPECT_GE(test.runUntil(hasFired, 200), 0);
    constexpr int CASTING = 12, LATEST_STRIKE = 45;
    test.game.run(CASTING + LATEST_STRIKE);
    const auto countStruckOnce = [&] {
        return std::ranges::count_if(crowd, [](const GameUnit* unit) {
            const double lostHp = DUMMY_HP - unit->hp;
            // One strike does about 10000 and two would do about 20000, so this range accepts
            // exactly one. With a count of 6, two of the eight stay outside it.
            return lostHp >= 9000 && lostHp < 19000;
        });
    };
    EXPECT_EQ(countStruckOnce(), 6);
    EXPECT_TRUE(hasFired());
}

}  // namespace
}  // namespace ravel
