#include "battle/ai/States.h"
#include "battle/ai/TameEnemy.h"
#include "battle/ai/UnitOrders.h"
#include "battle/towers/Tower.h"
#include "model/SplitSetter.h"
#include "services/constants/BattleRules.h"
#include "services/constants/Clips.h"
#include "support/TestBattle.h"

namespace ravel {
namespace {

constexpr int BOMBER = 150;

/// How often the unit sets off from a stand within `tickCount` ticks.
int startsOf(TestBattle& test, const GameUnit& man, int tickCount) {
    int starts = 0;
    for (; tickCount > 0; --tickCount) {
        const bool stood = man.currentAnim == ANIM_STAY;
        test.battle.tick();
        starts += stood && man.currentAnim == ANIM_RUN;
    }
    return starts;
}

/// A field strewn with blocks of wall, some thick enough to get lost in, which may cut places off.
BattleSetup maze(Random& random) {
    BattleSetup setup = straightRoad();
    std::vector<std::string>& grid = setup.field.grid;
    grid.assign(20, std::string(30, '.'));
    for (int block = 0; block < 9; ++block) {
        const int left = random.integer(0, 20), top = random.integer(0, 10);
        const int width = random.integer(1, 10), height = random.integer(1, 10);
        for (int y = top; y < top + height; ++y) grid[y].replace(left, width, width, '#');
    }
    return setup;
}

TEST(UnitOrders, NoneLeavesAUnitSwingingBetweenRunAndStay) {
    const std::string guard[]{"AttackState", "MoveToMelleState", "MoveStayPointState",
                              "FindMelleTargetState"};
    Random random(3);
    for (int field = 0; field < 5; ++field) {
        TestBattle test(maze(random));
        const auto anywhere = [&] {
            return Vec2{random.offset(-200, 450), random.offset(-30, 430)};
        };
        for (int order = 0; order < 60; ++order) {
            GameUnit& man = test.dummy(anywhere(), TEAM_PLAYER, KNIGHT);
            man.unitAiManager.setBase(std::make_shared<AIManager>(makeStates(man, guard)));
            man.speed.setBase(random.integer(6, 28));
            if (random.chance(0.3)) man.moveCommand = "ActTpTo";
            const Walk how{random.chance(0.5), random.chance(0.5)};
            GameUnit* enemy = order % 4 < 2 ? nullptr : &test.dummy(anywhere());
            if (order % 4 == 0) moveCommand(man, anywhere(), how);
            if (order % 4 == 1) man.addUrgentState(MoveState(man, anywhere(), how));
            if (enemy) attackTargetCommand(man, *enemy, how.isStayPoint);

            startsOf(test, man, 200);
            if (order % 4 == 3) enemy->deleteIt();
            startsOf(test, man, 200);
            ASSERT_EQ(startsOf(test, man, 40), 0) << "field " << field << ", order " << order;
            test.clearField();
        }
    }
}

TEST(UnitOrders, AUnitThatCannotReachItsPostStillFights) {
    BattleSetup setup = straightRoad();
    setup.field.grid.assign(20, std::string(20, '.') + "#" + std::string(20, '.'));
    TestBattle test(setup);
    GameUnit& knight = test.put(KNIGHT, TEAM_PLAYER, {100, 200});
    knight.pointToStay = {400, 200};
    test.game.run(20);
    const GameUnit& orc = test.dummy({60, 200});
    EXPECT_GT(test.runUntil([&] { return orc.hp < DUMMY_HP; }, 80), 0);
}

TEST(UnitOrders, AFlyerDoesNotKeepASwordsmanFromHisPost) {
    TestBattle test;
    GameUnit& knight = test.put(KNIGHT, TEAM_PLAYER, {400, 400});
    test.dummy({440, 400}).isFlying.setBase(true);
    knight.pointToStay = {500, 400};
    EXPECT_GT(test.runUntil([&] { return knight.position().x > 470; }, 150), 0);
}

TEST(UnitOrders, ASwordsmanFightsWhomHeCanReachThoughOthersAreMoreDangerous) {
    TestBattle test;
    // Of the second one only the heart is near enough.
    for (const auto& [place, flies] : {std::pair(Vec2{420, 400}, true), {{400, 510}, false}}) {
        test.put(KNIGHT, TEAM_PLAYER, {400, 400});
        GameUnit& other = test.dummy(place);
        other.isFlying.setBase(flies);
        other.isBot.setBase(true);
        const GameUnit& orc = test.dummy({480, 400});
        EXPECT_GT(test.runUntil([&] { return orc.hp < DUMMY_HP; }, 150), 0) << "flies: " << flies;
        test.clearField();
    }
}

/// The most ticks in a row for which the unit runs without getting anywhere.
int longestRunOnTheSpot(TestBattle& test, const GameUnit& man, int tickCount) {
    int longest = 0;
    for (int steps = 0; tickCount > 0; --tickCount) {
        const Vec2 before = man.position();
        test.battle.tick();
        steps = man.currentAnim == ANIM_RUN && man.position() == before ? steps + 1 : 0;
        longest = std::max(longest, steps);
    }
    return longest;
}

TEST(UnitOrders, NobodyRunsOnTheSpotWhoeverStandsAboutHisWayHome) {
    TestBattle test;
    Random random(5);
    for (int crowd = 0; crowd < 150; ++crowd) {
        GameUnit& man = test.put(crowd % 2 ? KNIGHT : BOMBER, TEAM_PLAYER, {400, 400});
        man.pointToStay = {700, 400};
        for (int count = random.integer(1, 3); count > 0; --count)
            test.dummy({random.offset(300, 800), random.offset(250, 550)});
        ASSERT_LT(longestRunOnTheSpot(test, man, 150), 12) << "crowd " << crowd;
        test.clearField();
    }
}

TEST(UnitOrders, CompanionsFollowTheirOwner) {
    TestBattle test;
    GameUnit& owner = test.dummy({100, 100}, TEAM_PLAYER, KNIGHT);
    GameUnit& pet = test.dummy({100, 100}, TEAM_PLAYER, ELF);
    owner.friendChildsArray = {&pet};
    for (const auto& [flies, post] : {std::pair(false, Vec2{279, 230}), {true, {319, 190}}}) {
        pet.isFlying.setBase(flies);
        moveCommand(owner, {299, 210}, {.isStayPoint = true});
        test.game.run(1);
        EXPECT_EQ(owner.pointToStay, (Vec2{299, 210}));
        EXPECT_EQ(pet.pointToStay, post);
    }

    GameUnit& orc = test.dummy({600, 100});
    attackTargetCommand(owner, orc, true);
    test.game.run(300);
    EXPECT_EQ(owner.pointToStay, orc.position());
    EXPECT_EQ(pet.pointToStay, (Vec2{319, 190}));
    EXPECT_TRUE(isOnMeleAttackRange(owner));
    EXPECT_NEAR((pet.position() - orc.position()).length(), pet.range, 5);
    owner.friendChildsArray.clear();
}

TEST(UnitOrders, WhoeverIsSentAtAnEnemyGoesAfterHim) {
    TestBattle test;
    GameUnit& knight = test.dummy({300, 400}, TEAM_PLAYER, KNIGHT);
    GameUnit& orc = test.dummy({400, 400});
    attackTargetCommand(knight, orc);
    ASSERT_GT(test.runUntil([&] { return orc.hp < DUMMY_HP; }, 200), 0);
    const double left = orc.hp;
    orc.setPosition({700, 400});
    ASSERT_GT(test.runUntil([&] { return orc.hp < left; }, 300), 0);
    EXPECT_TRUE(isOnMeleAttackRange(knight));
}

TEST(UnitOrders, AShooterTurnsToWhomHeWasSentAt) {
    TestBattle test;
    GameUnit& elf = test.dummy({300, 400}, TEAM_PLAYER, ELF);
    GameUnit& orc = test.dummy({700, 400});
    attackTargetCommand(elf, orc);
    test.game.run(30);
    orc.setPosition(elf.position() - Vec2{50, 0});
    ASSERT_GT(test.runUntil([&] { return elf.currentAnim == elf.anim_dist.get(); }, 100), 0);
    EXPECT_EQ(elf.leftOrRight(), -1);
}

TEST(UnitOrders, AStunEndsNoFight) {
    for (const bool isKnight : {false, true}) {
        TestBattle test;
        GameUnit& knight = test.put(KNIGHT, TEAM_PLAYER, {500, 400});
        GameUnit& orc = test.walker(ORC, 40);
        for (GameUnit* man : {&knight, &orc}) man->hp = man->maxHp = DUMMY_HP;
        ASSERT_GT(test.runUntil([&] { return orc.hp < DUMMY_HP; }, 300), 0);
        const Vec2 place = orc.position();
        GameUnit& stunned = isKnight ? knight : orc;
        stunned.addUrgentState(StunState(stunned, 30));
        test.game.run(120);
        EXPECT_EQ(orc.position(), place) << isKnight;
    }
}

TEST(UnitOrders, ATowersWarriorGivesUpAChaseFarFromHisTower) {
    for (const auto& [type, share] : {std::pair(KNIGHT, 1.3), {ELF, 1.2}}) {
        TestBattle test;
        Tower& tower = *test.battle.towerArray()[0];
        GameUnit& man = test.dummy(tower.spot, TEAM_PLAYER, type);
        man.parentTower = &tower;
        attackTargetCommand(man, test.dummy(tower.spot + Vec2{450, 0}));
        test.game.run(200);
        EXPECT_NEAR((man.position() - tower.spot).length(), tower.attackDistance * share + 2, 2);
        man.parentTower = nullptr;
    }
}

TEST(UnitOrders, InAutoFightAWarriorGuardsAllTheGroundOfHisTower) {
    for (const auto& [type, isAutoFight] :
         {std::pair(KNIGHT, false), {KNIGHT, true}, {ELF, false}, {ELF, true}}) {
        TestBattle test;
        if (isAutoFight) test.game.splitTests.apply({{"AUTOFIGHT_TEST1", "AUTOFIGHT_ON"}});
        Tower& tower = *test.battle.towerArray()[0];
        GameUnit& man = test.put(type, TEAM_PLAYER, tower.spot - Vec2{60, 0});
        man.parentTower = &tower;
        const GameUnit& orc = test.dummy(tower.spot + Vec2{160, 0});
        test.game.run(200);
        EXPECT_EQ(orc.hp < DUMMY_HP, isAutoFight) << type;
    }
}

TEST(UnitOrders, AHeroWithoutASwordUsesHisFists) {
    for (const auto& [hasSword, isOrdered] :
         {std::pair(false, false), {false, true}, {true, false}, {true, true}}) {
        BattleSetup setup = straightRoad();
        setup.heroes = {{.name = "Hero1", .type = 1001}};
        if (hasSword) setup.heroes[0].items["sword"] = {};
        TestBattle test(setup);
        GameUnit& hero = test.put(1001, TEAM_PLAYER, {300, 200});
        hero.isHero = true;
        GameUnit& orc = test.dummy({340, 200});
        if (isOrdered) attackTargetCommand(hero, orc);
        test.runUntil([&] { return !hero.isIdle(); }, 60);
        EXPECT_EQ(hero.currentAnim, hasSword ? "melee" : "meleeHand");
    }
}

TEST(UnitOrders, ATeleportSendsAWalkerBackButNotOffItsRoad) {
    for (const auto& [from, to] : {std::pair(15, 2), {40, 20}}) {
        TestBattle test;
        GameUnit& orc = test.walker(ORC, from);
        test.game.run(2);
        tpBack(orc);
        const Vec2 place = orc.pointToGo->point(to);
        EXPECT_EQ(orc.position(), place);
        EXPECT_EQ(orc.currentPoint, to);
        test.game.run(20);
        EXPECT_GT(orc.position().x, place.x);
    }
}

TEST(UnitOrders, ATeleportSendsBackWhoRunsLapsByNoMoreThanThat) {
    constexpr int LAP = 60;
    BattleSetup setup = straightRoad();
    Road& road = setup.field.roads.front();
    road.clear();
    for (int i = 0; i < 3 * LAP; ++i) {
        const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(i % LAP) / LAP;
        road.push_back(Vec2{500, 400} + Vec2{std::cos(angle), std::sin(angle)} * 95);
    }
    for (const int from : {40, LAP + 40, 2 * LAP + 40}) {
        TestBattle test(setup);
        GameUnit& orc = test.walker(ORC, from);
        tpBack(orc);
        EXPECT_EQ(orc.currentPoint, from - 20);
    }
}

TEST(UnitOrders, ATamedEnemyFightsHisOwnAndWalksOnAfterwards) {
    TestBattle test;
    GameUnit& orc = test.walker(ORC, 30);
    GameUnit& knight = test.dummy(orc.position(), TEAM_PLAYER, KNIGHT);
    const GameUnit& other = test.dummy(orc.position() + Vec2{40, 0});
    knight.currentTarget = &orc;
    int endings = 0;
    TameEnemy tame(orc, {.team = TEAM_PLAYER, .time = 50, .callBack = [&] { ++endings; }});
    EXPECT_EQ(knight.currentTarget, nullptr);
    test.game.run(40);
    tame.addTime(100);
    EXPECT_EQ(test.runUntil([&] { return orc.team == TEAM_ENEMY; }), 101);
    const double left = other.hp;
    EXPECT_LT(left, DUMMY_HP);

    test.game.run(100);
    EXPECT_EQ(endings, 1);
    EXPECT_EQ(other.hp, left);
    EXPECT_GT(orc.position().x, other.position().x + 50);
}

TEST(UnitOrders, AnEnemysDeathEndsTheFightForAllWhoFoughtHim) {
    TestBattle test;
    GameUnit& orc = test.dummy({500, 400});
    const std::array fighters{&test.dummy({460, 400}, TEAM_PLAYER, ELF),
                              &test.dummy({540, 400}, TEAM_PLAYER, ELF)};
    for (GameUnit* man : fighters) {
        ActCallToBattle(orc, *man)();
        ActCallToBattle(*man, orc)();
    }
    orc.death();
    for (const GameUnit* man : fighters) EXPECT_FALSE(man->isInMeleBattle);
}

TEST(UnitOrders, NearKnightsGiveFiveAndAllOthersCheer) {
    TestBattle test;
    const auto put = [&](int type, float x) { return &test.dummy({x, 200}, TEAM_PLAYER, type); };
    const std::pair<const GameUnit*, std::string> party[]{
        {put(KNIGHT, 100), "wait"}, {put(KNIGHT, 200), "give5"}, {put(KNIGHT, 300), "give5"},
        {put(ELF, 310), "wait"},    {put(KNIGHT, 700), "wait"},  {put(KNIGHT, 900), "wait"}};
    makeHappy(test.battle);
    std::map<const GameUnit*, std::string> shown;
    for (int tick = 0; tick < 40; ++tick, test.game.frame()) {
        for (const auto& [man, clip] : party) {
            if (!man->isIdle()) shown[man] = man->currentAnim;
        }
    }
    for (const auto& [man, clip] : party) EXPECT_EQ(shown[man], clip) << man->position().x;
    EXPECT_NEAR((party[1].first->position() - party[2].first->position()).length(), 40, 5);
}

TEST(UnitStates, ABossNeverSlidesAfterHisVictim) {
    constexpr int MINOTAUR = 12;
    TestBattle test;
    const GameUnit& boss = test.put(MINOTAUR, TEAM_ENEMY, {300, 400});
    GameUnit& victim = test.dummy({400, 400}, TEAM_PLAYER);
    for (int tick = 0; tick < 400; ++tick) {
        if (tick % 80 == 0) victim.setPosition({tick % 160 == 0 ? 400.F : 440.F, 400});
        const Vec2 before = boss.position();
        test.game.frame();
        if (boss.position() != before) ASSERT_EQ(boss.currentAnim, ANIM_RUN) << tick;
    }
}

TEST(UnitStates, WhoeverHasTeleportedStands) {
    TestBattle test;
    GameUnit& man = test.dummy({299, 210});
    man.loadSkin(ANIM_RUN);
    const Action jump = ActTpTo(man, {599, 210});
    ASSERT_GT(test.runUntil(jump, 10), 0);
    EXPECT_EQ(man.position(), (Vec2{599, 210}));
    EXPECT_EQ(man.currentAnim, ANIM_STAY);
}

TEST(UnitStates, AFighterDoesNotGiveUpWhereHeWouldSetOut) {
    TestBattle test;
    GameUnit& knight = test.dummy({300, 400}, TEAM_PLAYER, KNIGHT);
    GameUnit& orc = test.dummy({300 + knight.melee - 1, 400});
    knight.currentTarget = &orc;
    const std::string name = "MoveToMelleState";
    const auto approach = makeStates(knight, {&name, 1}).front();
    ASSERT_TRUE(approach->isSelect());
    State state = approach->execute();
    for (const auto& [distance, isOver] : {std::pair(1.1F, false), {1.4F, true}}) {
        orc.setPosition(knight.position() + Vec2{distance * knight.melee, 0});
        EXPECT_EQ(state.update(), isOver);
    }
}

TEST(UnitStates, AWalkerTurnsOnceHeReallyGoesTheOtherWay) {
    TestBattle test;
    GameUnit& man = test.dummy({300, 400});
    man.speed.setBase(3);
    man.rotateUnit(1);
    man.doMoveTo(man.position() + Vec2{-3, 0});
    EXPECT_EQ(man.leftOrRight(), 1);
    man.doMoveTo(man.position() + Vec2{-3, 0});
    EXPECT_EQ(man.leftOrRight(), -1);
    man.doMoveTo(man.position() + Vec2{3, 0});
    EXPECT_EQ(man.leftOrRight(), -1);
}

TEST(UnitStates, ThoseThatNoUnitListsStillMoveWhoeverHasThem) {
    TestBattle test;
    for (const std::string name :
         {"BotMoveState", "MoveSomeState", "WaitState", "FindDistTargetState"}) {
        test.clearField();
        test.dummy({300, 250}, TEAM_PLAYER);
        GameUnit& man = test.walker(ORC, 45);
        const Vec2 start = man.position();
        man.pointToStay = start + Vec2{80, 0};
        man.parentTower = test.battle.towerArray()[0].get();
        man.range.setBase(100);
        man.unitAiManager.setBase(std::make_shared<AIManager>(makeStates(man, {&name, 1})));
        EXPECT_GT(test.runUntil([&] { return !ifIsOnPoint(man, start); }, 450), 0) << name;
        man.parentTower = nullptr;
    }
}

TEST(UnitStates, EveryUnitOfTheRosterFightsOrWalks) {
    TestBattle test;
    for (const auto& [type, data] : test.game.roster.all()) {
        const auto has = [&states = data.statesArray](std::string_view part) {
            return std::ranges::any_of(
                states, [&](const std::string& name) { return name.find(part) != name.npos; });
        };
        SCOPED_TRACE("Man" + std::to_string(type));
        GameUnit& man = test.walker(type, 30);
        man.lifeCount = 0;
        const Vec2 start = man.position();
        if (has("MoveLineState")) {
            EXPECT_GT(test.runUntil([&] { return man.position().x > start.x + 5; }, 100), 0);
        }

        const bool onlyTalks = data.attackCommand.get<std::string>("command") == "SayText";
        for (const bool isRanged : {true, false}) {
            const bool can = isRanged ? has("DistAttack") : has("MoveTo") && !onlyTalks;
            if (!can) continue;
            man.speed.setBase(isRanged ? 0 : data.speed);
            GameUnit& victim = test.dummy(man.position() + Vec2{45, 0}, TEAM_PLAYER);
            if (!isRanged) ActCallToBattle(victim, man)();
            if (!isRanged) man.addUrgentState(StayState(1));
            EXPECT_GE(test.runUntil([&] { return victim.hp < DUMMY_HP; }, 400), 0) << isRanged;
            victim.deleteIt();
        }
        man.deleteIt();
    }
}

}  // namespace
}  // namespace ravel
