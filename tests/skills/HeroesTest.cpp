// Checks the skills of the second to the sixth hero. Each test gives the skill a short reload, and
// the numbers that it then expects.
#include "services/constants/BattleRules.h"
#include "services/constants/Clips.h"
#include "services/events/BattleEvents.h"
#include "support/Caster.h"

namespace ravel {
namespace {

constexpr int BIRD = 52, SPIRIT = 507, BOSS = 11;
constexpr int SWORDSMAN = 1002, TWO_FACES = 1003, MAGE = 1004, LORD = 1005, BOMBER = 1006;

// Builds the JSON of one skill. The other keys are pasted in just before the closing brace, so
// they must start with a comma: level 1 with QUICK ends in "level": 1, "reloading": 1}.
std::string skillEntry(const std::string& name, int level = 1, const std::string& otherKeys = "") {
    return R"({"name": ")" + name + R"(", "level": )" + std::to_string(level) + otherKeys + "}";
}
const std::string QUICK = R"(, "reloading": 1)";
const std::string KNIGHTS = R"(, "count": 2, "damage": 40, "time": 750)";

// Counts from DUMMY_HP, so it is only right for units that started with that much health. A test
// that gives a unit another value must not use it for that unit.
double lostHp(const GameUnit& unit) { return DUMMY_HP - unit.hp; }

TEST(Hero2, SweepsOnlyAfterABlowThatBeganWhenThisSkillWasReady) {
    Caster hero(SWORDSMAN, skillEntry("Hero2SplashSpell", 3,
                                      R"(, "reloading": 10, "damage": 42, "radius": 100)"));
    // The bird is about 85 away from the hero (60 to the side and 60 down), which is within the
    // radius of 100.
    const GameUnit& bird = hero.test.dummy({560, 460}, TEAM_ENEMY, BIRD);
    // This blow begins before the reload of 10 is over. Twenty steps later the reload has passed,
    // but the skill must still wait for a new blow. Going through ANIM_STAY ends the old one, so
    // that the next attack animation counts as a fresh start and the skill is ready at once.
    hero.man.loadSkin(ANIM_ATTACK1);
    EXPECT_FALSE(hero.becomesReady(20));
    hero.man.loadSkin(ANIM_STAY);
    hero.man.loadSkin(ANIM_ATTACK_HAND);
    ASSERT_TRUE(hero.castWhenReady(0));
    hero.test.game.run(45);
    EXPECT_EQ(lostHp(bird), 42);
}

TEST(Hero2, RaisesALineOfSpikesThatHitsEnemiesRepeatedly) {
    Caster hero(SWORDSMAN, skillEntry("Hero2LineSpell", 1, QUICK + R"(, "damage": 12)"));
    const GameUnit& orc = hero.test.dummy({600, 400});
    const GameUnit& bird = hero.test.dummy({580, 400}, TEAM_ENEMY, BIRD);
    const GameUnit& behind = hero.test.dummy({350, 400});
    ASSERT_TRUE(hero.castWhenReady());
    hero.test.game.run(40);
    // The number of hits is left open, but each must do the full 12: the remainder shows that
    // nothing else hurt the orc. The bird stands nearer than he does and the other orc is behind
    // the hero, so neither may lose health.
    EXPECT_GE(lostHp(orc), 2 * 12);
    EXPECT_EQ(std::fmod(lostHp(orc), 12), 0);
    EXPECT_TRUE(orc.isHaveCast("Stun"));
    EXPECT_EQ(lostHp(bird) + lostHp(behind), 0);
}

TEST(Hero2, BurnsEnemiesAroundHimWithAShareOfHisDamage) {
    TestBattle test(straightRoad(), skills::registerAll);
    GameUnit& man = test.dummy({500, 400}, TEAM_PLAYER, KNIGHT);
    man.damage.setBase(6);  // so a blow does 6 to 8 damage, and the fire 2
    man.addSpells(std::array{Record::parse(
        skillEntry("Hero2FireSpell", 1, R"(, "reloading": 30, "damage": 0.2, "radius": 100)"))});
    const GameUnit& bird = test.dummy({550, 400}, TEAM_ENEMY, BIRD);
    test.game.run(100);
    // With a reload of 30, the fire burns three times in 100 steps, for 2 each. The 50 steps after
    // his death would have room for a fourth time, so the unchanged loss shows that the fire ends
    // with him.
    EXPECT_EQ(lostHp(bird), 3 * 2);
    man.death();
    test.game.run(50);
    EXPECT_EQ(lostHp(bird), 3 * 2);
}

TEST(Hero2, GetsStrongerTheMoreHeIsWounded) {
    Caster hero(SWORDSMAN, skillEntry("Hero2LifeDamageSpell", 4,
                                      R"(, "damage": 4.5, "armor": 90, "magicArmor": 50)"));
    GameUnit& man = hero.man;
    man.damage.setBase(20);
    man.armor.setBase(10);
    man.magicArmor.setBase(0);
    man.maxHp = 200;
    struct Case {
        double hp, damage, armor, magicArmor;
    };
    // At 100 of 200 health half of the bonus applies. Damage grows by a multiple of itself: 20 +
    // 20 * 4.5 * 0.5 = 65. Armour moves half of the way to the value in the entry: 10 + (90 - 10)
    // * 0.5 = 50, and magic armour 0 + 50 * 0.5 = 25.
    const Case healthy{200, 20, 10, 0}, wounded{100, 65, 50, 25};
    // The healthy case comes twice, because the bonus must also go away again when he is healed,
    // without leaving a rest behind in the three values.
    for (const Case& expected : {healthy, wounded, healthy}) {
        man.hp = expected.hp;
        hero.test.game.run(2);
        EXPECT_EQ(man.damage, expected.damage);
        EXPECT_EQ(man.armor, expected.armor);
        EXPECT_EQ(man.magicArmor, expected.magicArmor);
    }
    // He is healthy here, so his own bonus is zero and the sum is 10 + 5. The skill must update
    // only its own part and not reset what another cast has added.
    man.addCast("AddArmor", {.time = 30, .armor = 5});
    hero.test.game.run(3);
    EXPECT_EQ(man.armor, 15) << "what others give him stays";
}

TEST(Hero3, CopiesOfHimMakeCopiesOnlyAtTheLastLevel) {
    for (const int level : {3, 4}) {
        BattleSetup setup = straightRoad();
        setup.heroes = {
            {.name = "Hero3",
             .type = TWO_FACES,
             .skills = {Record::parse(skillEntry("2FaceCopySpell", level,
                                                 R"(, "chance": 1, "hp": 0.5, "time": 180)"))}}};
        TestBattle test(setup, skills::registerAll);
        GameUnit& man = test.dummy({500, 400}, TEAM_PLAYER, TWO_FACES);
        man.damage.setBase(40);
        man.maxHp = 130;
        man.hp = 50;
        // A reference to the live list, so its size changes as copies come and go.
        const auto& units = test.battle.manArray();
        man.loadSkin(ANIM_ATTACK1);
        ASSERT_EQ(units.size(), 2);
        GameUnit& copy = *units[1];
        // The entry's hp of 0.5 is the share that a copy gets: 40 damage becomes 20 and 130 maxHp
        // becomes 65.
        EXPECT_EQ(copy.damage, 20);
        EXPECT_EQ(copy.maxHp, 65);
        EXPECT_EQ(copy.hp, 24);
        copy.loadSkin("ninjaHit");
        // At level 3 the copy makes none, which leaves two units; at level 4 it makes one more,
        // which leaves three. That second copy attacks too, but the number must stay the same, or
        // the copies would go on multiplying.
        EXPECT_EQ(std::ssize(units), level - 1);
        if (level == 4) units[2]->loadSkin(ANIM_ATTACK1);
        EXPECT_EQ(std::ssize(units), level - 1);
        // No step has run since the copies were made, so they all began together, and 185 steps
        // are enough to outlast their time of 180.
        test.game.run(185);
        EXPECT_EQ(units.size(), 1);
    }
}

TEST(Hero3, KillsBadlyWoundedEnemiesButNoBossFlyerOrSpirit) {
    Caster hero(TWO_FACES, skillEntry("2FaceKillSpell", 1, R"(, "chance": 1, "hpLevel": 0.4)"));
    int deaths = 0;
    Observer& observer = hero.test.game.observer;
    observer.addEventListener(hero.test.battle.scope, MONSTER_DIE, [&](auto&&...) { ++deaths; });
    struct Case {
        int type;
        double shareOfHp;
        bool isFinished;
    };
    // The limit is 0.4 of the health, so 0.39 and 0.41 test both sides of it. The other three are
    // far below it and would be finished if their type did not protect them.
    for (const Case& expected : {Case{ORC, 0.39, true},
                                 {ORC, 0.41, false},
                                 {BIRD, 0.1, false},
                                 {SPIRIT, 0.1, false},
                                 {BOSS, 0.1, false}}) {
        GameUnit& victim = hero.test.dummy({540, 400}, TEAM_ENEMY, expected.type);
        victim.hp = DUMMY_HP * expected.shareOfHp;
        const int money = hero.test.battle.money();
        hero.man.setDamage(victim);
        EXPECT_EQ(victim.isDead, expected.isFinished) << expected.type;
        EXPECT_EQ(hero.test.battle.money() > money, expected.isFinished) << expected.type;
    }
    // A finished enemy pays his coins but does not raise MONSTER_DIE, so code that listens for
    // this event does not hear of such kills.
    EXPECT_EQ(deaths, 0);
}

TEST(Hero3, StormsThroughThreeOrMoreEnemiesAndReturnsToHisPlace) {
    Caster hero(TWO_FACES, skillEntry("2FaceBladeStormSpell", 1, QUICK));
    const GameUnit& first = hero.test.dummy({300, 300});
    const GameUnit& second = hero.test.dummy({800, 500});
    // With the bird there are three enemies on the field, but flyers do not count, so the skill is
    // not ready before the third orc comes.
    hero.test.dummy({700, 300}, TEAM_ENEMY, BIRD);
    EXPECT_FALSE(hero.becomesReady());
    const GameUnit& third = hero.test.dummy({900, 400});
    const auto lostHpOfAll = [&] { return lostHp(first) + lostHp(second) + lostHp(third); };
    // The interrupted storm comes first. It must leave the hero able to cast again, which the
    // second pass proves.
    for (const bool isInterrupted : {true, false}) {
        const double before = lostHpOfAll();
        ASSERT_TRUE(hero.castWhenReady());
        EXPECT_GE(hero.test.runUntil([&] { return hero.man.position().x != 500; }, 10), 4);
        if (isInterrupted) hero.spell().cancel();
        // The condition itself calls execute(), whose true result means that the storm is over.
        // After a cancel this must still happen, and he must be back on his place with his model
        // in the units' container, or he would be left out of the field.
        EXPECT_GE(hero.test.runUntil([&] { return hero.spell().execute(); }, 400), 0);
        EXPECT_EQ(hero.man.position(), Vec2(500, 400));
        EXPECT_EQ(hero.man.model->parent(), hero.test.battle.mcUnitsContainer.get());
        EXPECT_EQ(lostHpOfAll() > before, !isInterrupted);
    }
}

TEST(Hero3, GetsTheCoinsTwiceForEnemiesThatHisStormKills) {
    Caster hero(TWO_FACES, skillEntry("2FaceBladeStormSpell", 1, QUICK));
    std::vector<GameUnit*> orcs;
    for (const float x : {300.F, 700.F, 900.F}) orcs.push_back(&hero.test.dummy({x, 400}));
    // With 1 health left any cut kills, so the money depends only on the three deaths, each paid
    // twice.
    for (GameUnit* orc : orcs) orc->hp = 1;
    const int money = hero.test.battle.money();
    ASSERT_TRUE(hero.castWhenReady());
    EXPECT_GE(hero.test.runUntil([&] { return hero.spell().execute(); }, 400), 0);
    EXPECT_EQ(hero.test.battle.money() - money, 3 * 2 * orcs[0]->coinsCount);
}

TEST(Hero4, AimsAtTheGroundButHerLightningHitsFlyersNearby) {
    Caster hero(MAGE,
                skillEntry("HeroMageBangSpell", 2, QUICK + R"(, "damage": 33, "radius": 80)"));
    GameUnit& bird = hero.test.dummy({600, 410}, TEAM_ENEMY, BIRD);
    bird.magicArmor.setBase(0);
    // The bird alone cannot be aimed at. The orc added next can, and as the bird is only about 22
    // away from him, it lies well within the radius of 80.
    EXPECT_FALSE(hero.becomesReady());
    hero.test.dummy({620, 400});
    ASSERT_TRUE(hero.castWhenReady());
    hero.test.game.run(50);
    EXPECT_EQ(lostHp(bird), 33);
}

TEST(Hero4, AHitJumpsToTheNextEnemyWithHalfItsDamageEachTime) {
    Caster hero(MAGE,
                skillEntry("HeroMageChainSpell", 2, R"(, "chance": 1, "damage": 0.5, "count": 3)"));
    std::vector<const GameUnit*> row;
    for (const float x : {600.F, 700.F, 800.F, 900.F}) {
        GameUnit& orc = hero.test.dummy({x, 400});
        orc.magicArmor.setBase(0);
        row.push_back(&orc);
    }
    hero.man.setDamage(const_cast<GameUnit&>(*row[0]), {.damage = 20});
    hero.test.game.run(40);
    // The count of 3 includes the first hit. With a factor of 0.5 the damage goes 20, 10, 5, and
    // the fourth orc gets nothing although he stands no farther from his neighbour than the others
    // do.
    for (const auto& [index, damage] : {std::pair{0, 20.0}, {1, 10.0}, {2, 5.0}, {3, 0.0}})
        EXPECT_EQ(lostHp(*row[index]), damage) << index;
}

TEST(Hero4, RainsLightningOnACrowdThoughSheDiesMeanwhile) {
    Caster hero(MAGE, skillEntry("HeroMageUltSpell", 1, QUICK + R"(, "damage": 90, "count": 5)"));
    GameUnit& first = hero.test.dummy({550, 400});
    GameUnit& second = hero.test.dummy({600, 400});
    // Two enemies are no crowd yet; the third makes the skill ready.
    EXPECT_FALSE(hero.becomesReady());
    GameUnit& third = hero.test.dummy({450, 400});
    const std::array crowd{&first, &second, &third};
    for (GameUnit* unit : crowd) unit->magicArmor.setBase(0);
    ASSERT_TRUE(hero.castWhenReady());
    // The hero dies 52 steps into the cast, and the remaining strikes must fall without her. Only
    // the sum is checked, since the strikes may be spread over the three in more than one way:
    // five of 90 make 450.
    hero.test.game.run(52);
    hero.man.death();
    hero.test.game.run(60);
    double lostHpOfAll = 0;
    for (const GameUnit* unit : crowd) lostHpOfAll += lostHp(*unit);
    EXPECT_EQ(lostHpOfAll, 5 * 90);
}

TEST(Hero5, FrightensAFewOfACrowdAndOnlyEnemiesOnTheRoad) {
    const std::string fear = skillEntry("Hero5FearSpell", 2, QUICK + R"(, "count": 3, "time": 60)");
    Caster hero(LORD, fear);
    std::vector<const GameUnit*> crowd;
    for (int i = 0; i < 4; ++i) crowd.push_back(&hero.walker(48 + i));
    ASSERT_TRUE(hero.castWhenReady());
    hero.test.game.run(25);
    const auto isAfraid = [](const GameUnit* unit) { return unit->isHaveCast("FearRun"); };
    EXPECT_EQ(std::ranges::count_if(crowd, isAfraid), 3);

    // The dummies do not walk along the road. They still let the skill be cast, but none of them
    // may be frightened, so a successful cast alone does not show that anybody was affected.
    Caster other(LORD, fear);
    std::vector<const GameUnit*> idlers;
    for (int i = 0; i < 3; ++i) idlers.push_back(&other.test.dummy({520, 400}));
    ASSERT_TRUE(other.castWhenReady());
    other.test.game.run(25);
    EXPECT_EQ(std::ranges::count_if(idlers, isAfraid), 0);
}

TEST(Hero5, HealsFriendsAndHurtsEnemiesNearThemIgnoringArmour) {
    const std::string numbers = R"(, "damage": 40, "heal": 40, "hpLevel": 0.8, "count": 2)";
    Caster hero(LORD, skillEntry("Hero5HealSpell", 1, QUICK + numbers));
    GameUnit& knight = hero.test.dummy({560, 400}, TEAM_PLAYER, KNIGHT);
    GameUnit& orc = hero.test.dummy({600, 400});
    orc.armor.setBase(90);
    const GameUnit& bird = hero.test.dummy({600, 410}, TEAM_ENEMY, BIRD);
    // The limit includes its own value: at 0.81 the knight does not need the heal, at exactly 0.8
    // he does.
    knight.hp = DUMMY_HP * 0.81;
    EXPECT_FALSE(hero.becomesReady());
    knight.hp = DUMMY_HP * 0.8;
    ASSERT_TRUE(hero.castWhenReady());
    hero.test.game.run(60);
    EXPECT_EQ(knight.hp, DUMMY_HP * 0.8 + 40);
    // Armour of 90 would take away most of a normal blow, so a loss of the full 40 shows that it
    // is ignored. The bird is right beside the orc and must stay unhurt.
    EXPECT_EQ(lostHp(orc), 40);
    EXPECT_EQ(lostHp(bird), 0);
}

TEST(Hero5, KnightsArriveWithLightningAndLeaveAfterAWhileOrWhenTheHeroDies) {
    for (const bool isFallen : {false, true}) {
        Caster hero(LORD, skillEntry("Hero5KnightSpell", 1, QUICK + KNIGHTS));
        const GameUnit& orc = hero.test.dummy({500, 420});
        ASSERT_TRUE(hero.castWhenReady());
        hero.test.game.run(60);
        EXPECT_EQ(hero.man.friendChildsArray.size(), 2);
        EXPECT_GE(lostHp(orc), 2 * 40);
        if (isFallen) hero.man.death();
        hero.test.game.run(isFallen ? 2 : 800);
        // After the hero's death two steps are enough for both knights to leave, and only the orc
        // remains. Otherwise 800 steps outlast their time of 750, and the hero and the orc remain.
        EXPECT_EQ(hero.test.battle.manArray().size(), isFallen ? 1 : 2);
    }
}

TEST(Hero5, AKnightWhoIsOnHisWayArrivesThoughTheHeroHasDied) {
    Caster hero(LORD, skillEntry("Hero5KnightSpell", 1, QUICK + KNIGHTS));
    hero.test.dummy({500, 420});
    ASSERT_TRUE(hero.castWhenReady());
    // Stops as soon as the first knight belongs to the hero, before he has arrived. Compare the
    // test above, where the hero dies after the arrival and takes his knights with him.
    ASSERT_NE(hero.test.runUntil([&] { return !hero.man.friendChildsArray.empty(); }, 60), -1);
    hero.man.death();
    hero.test.game.run(25);
    // The orc and one knight: the hero is gone and the second knight never comes. The one who did
    // arrive stays for his normal time and is gone after 800 more steps.
    EXPECT_EQ(hero.test.battle.manArray().size(), 2);
    hero.test.game.run(800);
    EXPECT_EQ(hero.test.battle.manArray().size(), 1);
}

TEST(Hero6, BombsWhereTheTargetWillBe) {
    Caster hero(BOMBER, skillEntry("HeroG_PlaneSpell", 2,
                                   QUICK + R"(, "damage": 70, "time": 60, "radius": 30)"));
    GameUnit& orc = hero.test.walker(ORC, 45);
    orc.hp = orc.maxHp = DUMMY_HP;
    // Without regeneration and armour, the loss can be compared with exactly 70.
    orc.hpRegen = 0;
    orc.armor.setBase(0);
    hero.test.game.run(10);
    ASSERT_TRUE(hero.castWhenReady());
    hero.test.game.run(80);
    // The bomb takes more than 80 steps to fall and the orc walks on all the while. With a radius
    // of only 30, it has to be aimed ahead of him to hit.
    EXPECT_EQ(lostHp(orc), 0);
    hero.test.game.run(20);
    EXPECT_EQ(lostHp(orc), 70);
}

TEST(Hero6, BeesExplodeAmongTheEnemies) {
    Caster hero(BOMBER,
                skillEntry("HeroG_BeeSpell", 4,
                           QUICK + R"(, "damage": 20, "count": 15, "time": 90, "radius": 50)"));
    const GameUnit& orc = hero.test.dummy({650, 400});
    ASSERT_TRUE(hero.castWhenReady());
    hero.test.game.run(80);
    EXPECT_EQ(lostHp(orc), 0);
    hero.test.game.run(150);
    // Not each bee must find the orc, so the test accepts 8 to 15 hits of 20, that is a loss of
    // 160 to 300.
    EXPECT_GE(lostHp(orc), 8 * 20);
    EXPECT_LE(lostHp(orc), 15 * 20);
}

TEST(Hero6, HerHitsStunForTheTimeOfACard) {
    Caster hero(BOMBER, skillEntry("PasivStunSpell", 1, R"(, "chance": 1, "time": 90)"));
    GameUnit& orc = hero.test.dummy({600, 400});
    GameUnit& bird = hero.test.dummy({600, 400}, TEAM_ENEMY, BIRD);
    // A bird without immunities could be stunned, so if it is not, the skill itself has spared it.
    bird.immunity.clear();
    for (GameUnit* unit : {&orc, &bird}) hero.man.setDamage(*unit);
    EXPECT_FALSE(bird.isHaveCast("Stun"));
    // The time is 90: after 89 steps the stun must still hold, after 94 it must be over.
    hero.test.game.run(89);
    EXPECT_TRUE(orc.isHaveCast("Stun"));
    hero.test.game.run(5);
    EXPECT_FALSE(orc.isHaveCast("Stun"));
}

TEST(Hero6, HerDogShootsAtWalkersAndThenExplodes) {
    Caster hero(BOMBER, skillEntry("HeroG_GunSpell", 1,
                                   QUICK + R"(, "damage": 110, "count": 3, "radius": 75)"));
    // These two walkers are not far enough along the road to make the skill ready; the foremost
    // is.
    const GameUnit& last = hero.walker(30);
    const GameUnit& middle = hero.walker(40);
    EXPECT_FALSE(hero.becomesReady());
    GameUnit& foremost = hero.walker(60);
    foremost.hp = 50;
    const GameUnit& beside = hero.test.dummy({850, 400});
    ASSERT_TRUE(hero.castWhenReady());
    ASSERT_GT(hero.test.runUntil([&] { return foremost.isDead; }, 300), 25 + 60);
    EXPECT_TRUE(foremost.mcGuy->isRemoved()) << "he was torn apart";
    hero.test.game.run(400);
    // Three shots of 110 are spent from the front: one kills the foremost, who has only 50 health,
    // and two hit the middle walker, so none is left for the last. The orc beside the road is no
    // walker and loses 110 once, through the explosion.
    EXPECT_EQ(lostHp(middle), 2 * 110);
    EXPECT_EQ(lostHp(last), 0);
    EXPECT_EQ(lostHp(beside), 110);
}

}  // namespace
}  // namespace ravel
