/*
 * Puts units into small battles, gives them orders, stuns, teleports or enemies, runs some ticks
 * and checks where they stand, whom they hit and which clip they show. The UnitOrders tests deal
 * with whole behaviours, some of them over many random fields or crowds; the UnitStates tests come
 * closer to single states and steps. Two helpers advance the battle themselves, because flickering
 * clips and running on the spot show up only when neighbouring ticks are compared. Where cases
 * must not disturb each other, the loop builds a new battle or clears the field.
 */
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

/// Runs the battle for `tickCount` ticks, and returns how often the unit begins to run after
/// standing.
int runAndCountStarts(TestBattle& test, const GameUnit& man, int tickCount) {
    int starts = 0;
    for (int tick = 0; tick < tickCount; ++tick) {
        // A start counts only if the unit stands at the end of one tick and runs at the end of the
        // next. A change that passes through a third clip is not counted.
        const bool stoodBefore = man.currentAnim == ANIM_STAY;
        test.battle.tick();
        const bool runsNow = man.currentAnim == ANIM_RUN;
        if (stoodBefore && runsNow) ++starts;
    }
    return starts;
}

/// A field with random blocks of wall. They may cut places off, and some are so thick that a unit
/// can't find its way out of them.
BattleSetup maze(Random& random) {
    BattleSetup setup = straightRoad();
    std::vector<std::string>& grid = setup.field.grid;
    grid.assign(20, std::string(30, '.'));
    for (int block = 0; block < 9; ++block) {
        // The largest values give 20 + 10 = 30 columns and 10 + 10 = 20 rows, exactly the size of
        // the grid. Larger ranges would write past its last row.
        const int left = random.integer(0, 20), top = random.integer(0, 10);
        const int width = random.integer(1, 10), height = random.integer(1, 10);
        // Replacing `width` characters by as many others keeps the row at 30 characters. Blocks
        // may overlap.
        for (int y = top; y < top + height; ++y) grid[y].replace(left, width, width, '#');
    }
    return setup;
}

TEST(UnitOrders, NoneLeavesAUnitAlternatingBetweenRunAndStay) {
    const std::string guardStates[]{"AttackState", "MoveToMelleState", "MoveStayPointState",
                                    "FindMelleTargetState"};
    // The last enumerator is the number of kinds, here 4. The 60 orders of a field thus give each
    // kind 15 turns.
    enum { MoveByCommand, MoveByState, AttackEnemy, AttackEnemyWhoVanishes, KINDS_OF_ORDERS };
    // The fixed seed repeats the same fields and orders in each run, so the numbers in a failure
    // message are enough to find the case again.
    Random random(3);
    for (int field = 0; field < 5; ++field) {
        TestBattle test(maze(random));
        const auto anywhere = [&] {
            return Vec2{random.offset(-200, 450), random.offset(-30, 430)};
        };
        for (int order = 0; order < 60; ++order) {
            GameUnit& man = test.dummy(anywhere(), TEAM_PLAYER, KNIGHT);
            man.unitAiManager.setBase(std::make_shared<AIManager>(makeStates(man, guardStates)));
            man.speed.setBase(random.integer(6, 28));
            if (random.chance(0.3)) man.moveCommand = "ActTpTo";
            const Walk how{random.chance(0.5), random.chance(0.5)};
            const int kind = order % KINDS_OF_ORDERS;
            const bool isAttack = kind == AttackEnemy || kind == AttackEnemyWhoVanishes;
            GameUnit* enemy = isAttack ? &test.dummy(anywhere()) : nullptr;
            if (kind == MoveByCommand) moveCommand(man, anywhere(), how);
            if (kind == MoveByState) man.addUrgentState(MoveState(man, anywhere(), how));
            if (isAttack) attackTargetCommand(man, *enemy, how.isStayPoint);

            // The starts of these first 400 ticks are ignored, because a unit may well stop and
            // run again while it carries out its order. What counts is the 40 ticks afterwards,
            // when it should have come to rest or be busy without flickering.
            runAndCountStarts(test, man, 200);
            // The enemy disappears halfway, so that the attacker has 200 ticks to get over an
            // order whose target no longer exists.
            if (kind == AttackEnemyWhoVanishes) enemy->deleteIt();
            runAndCountStarts(test, man, 200);
            const int startsAfterTheOrder = runAndCountStarts(test, man, 40);
            ASSERT_EQ(startsAfterTheOrder, 0) << "field " << field << ", order " << order;
            test.clearField();
        }
    }
}

TEST(UnitOrders, AUnitThatCannotReachItsPostStillFights) {
    BattleSetup setup = straightRoad();
    // Each of the 20 rows has a wall at column 20, so there is no gap through which the knight
    // could get to his post on the other side.
    setup.field.grid.assign(20, std::string(20, '.') + "#" + std::string(20, '.'));
    TestBattle test(setup);
    GameUnit& knight = test.put(KNIGHT, TEAM_PLAYER, {100, 200});
    knight.pointToStay = {400, 200};
    test.game.run(20);
    // The orc appears behind the knight, on the side away from the post. A unit that cares for
    // nothing but its way would not turn round for him.
    const GameUnit& orc = test.dummy({60, 200});
    EXPECT_GT(test.runUntil([&] { return orc.hp < DUMMY_HP; }, 80), 0);
}

TEST(UnitOrders, AFlyerDoesNotKeepASwordsmanFromHisPost) {
    TestBattle test;
    GameUnit& knight = test.put(KNIGHT, TEAM_PLAYER, {400, 400});
    // The flyer hovers on the straight line between the knight at 400 and his post at 500. Passing
    // x = 470 shows that the knight has left him behind.
    test.dummy({440, 400}).isFlying.setBase(true);
    knight.pointToStay = {500, 400};
    EXPECT_GT(test.runUntil([&] { return knight.position().x > 470; }, 150), 0);
}

TEST(UnitOrders, ASwordsmanFightsWhomHeCanReachThoughOthersAreMoreDangerous) {
    TestBattle test;
    // The second of these units is near enough only if the distance is measured to its heart.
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

/// Runs the battle for `tickCount` ticks, and returns the longest time for which the unit runs
/// without moving.
int countLongestRunOnTheSpot(TestBattle& test, const GameUnit& man, int tickCount) {
    int longest = 0;
    int ticksOnTheSpot = 0;
    for (int tick = 0; tick < tickCount; ++tick) {
        const Vec2 before = man.position();
        test.battle.tick();
        const bool runsOnTheSpot = man.currentAnim == ANIM_RUN && man.position() == before;
        // One step or another clip sets the count back to 0, so `longest` measures an unbroken
        // stretch and not the sum of several short ones.
        ticksOnTheSpot = runsOnTheSpot ? ticksOnTheSpot + 1 : 0;
        longest = std::max(longest, ticksOnTheSpot);
    }
    return longest;
}

TEST(UnitOrders, NobodyRunsOnTheSpotThoughEnemiesStandOnHisWayHome) {
    TestBattle test;
    Random random(5);
    for (int crowd = 0; crowd < 150; ++crowd) {
        const int type = crowd % 2 == 0 ? BOMBER : KNIGHT;
        GameUnit& man = test.put(type, TEAM_PLAYER, {400, 400});
        man.pointToStay = {700, 400};
        const int enemyCount = random.integer(1, 3);
        for (int enemy = 0; enemy < enemyCount; ++enemy)
            test.dummy({random.offset(300, 800), random.offset(250, 550)});
        // Up to 11 ticks on the spot are tolerated, so a short hesitation passes and a unit that
        // is stuck does not.
        ASSERT_LT(countLongestRunOnTheSpot(test, man, 150), 12) << "crowd " << crowd;
        test.clearField();
    }
}

TEST(UnitOrders, CompanionsFollowTheirOwner) {
    TestBattle test;
    GameUnit& owner = test.dummy({100, 100}, TEAM_PLAYER, KNIGHT);
    GameUnit& pet = test.dummy({100, 100}, TEAM_PLAYER, ELF);
    owner.friendChildsArray = {&pet};
    // On the ground the pet's post is 20 to the left of the owner's and 20 below it; in flight it
    // is 20 to the right and 20 above. The flying case must come last, because the checks after
    // the loop expect its post {319, 190}.
    for (const auto& [flies, post] : {std::pair(false, Vec2{279, 230}), {true, {319, 190}}}) {
        pet.isFlying.setBase(flies);
        moveCommand(owner, {299, 210}, {.isStayPoint = true});
        // One tick is enough, because the posts change with the order and not on arrival.
        test.game.run(1);
        EXPECT_EQ(owner.pointToStay, (Vec2{299, 210}));
        EXPECT_EQ(pet.pointToStay, post);
    }

    GameUnit& orc = test.dummy({600, 100});
    attackTargetCommand(owner, orc, true);
    test.game.run(300);
    // With the last argument true, the attack moves the owner's post to the enemy. The pet joins
    // the fight but keeps its old post, and it stops at its own range while the owner goes up to
    // the orc.
    EXPECT_EQ(owner.pointToStay, orc.position());
    EXPECT_EQ(pet.pointToStay, (Vec2{319, 190}));
    EXPECT_TRUE(isOnMeleAttackRange(owner));
    EXPECT_NEAR((pet.position() - orc.position()).length(), pet.range, 5);
    owner.friendChildsArray.clear();
}

TEST(UnitOrders, AUnitSentAtAnEnemyFollowsHim) {
    TestBattle test;
    GameUnit& knight = test.dummy({300, 400}, TEAM_PLAYER, KNIGHT);
    GameUnit& orc = test.dummy({400, 400});
    attackTargetCommand(knight, orc);
    ASSERT_GT(test.runUntil([&] { return orc.hp < DUMMY_HP; }, 200), 0);
    const double hpBeforeHeMoves = orc.hp;
    // The orc jumps 300 further away and no new order follows. As `hpBeforeHeMoves` was taken
    // after the first hit, losing more hp takes another hit, which the knight can land only by
    // going after him.
    orc.setPosition({700, 400});
    ASSERT_GT(test.runUntil([&] { return orc.hp < hpBeforeHeMoves; }, 300), 0);
    EXPECT_TRUE(isOnMeleAttackRange(knight));
}

TEST(UnitOrders, AShooterTurnsToTheEnemyHeWasSentAt) {
    TestBattle test;
    GameUnit& elf = test.dummy({300, 400}, TEAM_PLAYER, ELF);
    GameUnit& orc = test.dummy({700, 400});
    attackTargetCommand(elf, orc);
    test.game.run(30);
    // The place is measured from where the elf is now, since he may have walked during the 30
    // ticks. The orc changes from his right side to 50 on his left, so a direction kept from the
    // start of the order would be wrong.
    orc.setPosition(elf.position() - Vec2{50, 0});
    ASSERT_GT(test.runUntil([&] { return elf.currentAnim == elf.anim_dist.get(); }, 100), 0);
    EXPECT_EQ(elf.leftOrRight(), -1);
}

TEST(UnitOrders, AStunDoesNotEndAFight) {
    for (const bool isKnightStunned : {false, true}) {
        TestBattle test;
        GameUnit& knight = test.put(KNIGHT, TEAM_PLAYER, {500, 400});
        GameUnit& orc = test.walker(ORC, 40);
        // Both get the same large store of hp, and the orc has to begin with exactly DUMMY_HP, or
        // the wait for the first hit below would not measure a hit.
        for (GameUnit* man : {&knight, &orc}) man->hp = man->maxHp = DUMMY_HP;
        ASSERT_GT(test.runUntil([&] { return orc.hp < DUMMY_HP; }, 300), 0);
        const Vec2 placeOfFight = orc.position();
        GameUnit& stunned = isKnightStunned ? knight : orc;
        stunned.addUrgentState(StunState(stunned, 30));
        // The 120 ticks cover the stun of 30 and another 90. The orc is a walker, so if the stun
        // had broken up the fight, he would have gone on along his road and changed his position.
        test.game.run(120);
        EXPECT_EQ(orc.position(), placeOfFight) << isKnightStunned;
    }
}

TEST(UnitOrders, ATowersWarriorGivesUpAChaseFarFromHisTower) {
    for (const auto& [type, rangesFromTower] : {std::pair(KNIGHT, 1.3), {ELF, 1.2}}) {
        TestBattle test;
        Tower& tower = *test.battle.towerArray()[0];
        GameUnit& man = test.dummy(tower.spot, TEAM_PLAYER, type);
        man.parentTower = &tower;
        // The target is 450 from the tower and is meant to lie beyond the limit of the chase, so
        // that the warrior gives up before he gets there.
        attackTargetCommand(man, test.dummy(tower.spot + Vec2{450, 0}));
        test.game.run(200);
        const double farthest = tower.attackDistance * rangesFromTower;
        // The accepted distance runs from `farthest` to `farthest + 4`: the warrior notices the
        // limit only after the step that crosses it, and he stays there.
        EXPECT_NEAR((man.position() - tower.spot).length(), farthest + 2, 2);
        man.parentTower = nullptr;
    }
}

TEST(UnitOrders, WithAutoFightAWarriorAttacksInHisTowersWholeRange) {
    for (const auto& [type, isAutoFight] :
         {std::pair(KNIGHT, false), {KNIGHT, true}, {ELF, false}, {ELF, true}}) {
        TestBattle test;
        if (isAutoFight) test.game.splitTests.apply({{"AUTOFIGHT_TEST1", "AUTOFIGHT_ON"}});
        Tower& tower = *test.battle.towerArray()[0];
        // The warrior is 60 to the left of the tower and the orc 160 to its right, so they are 220
        // apart. That is too far for him to attack of his own accord unless the switch is on.
        GameUnit& man = test.put(type, TEAM_PLAYER, tower.spot - Vec2{60, 0});
        man.parentTower = &tower;
        const GameUnit& orc = test.dummy(tower.spot + Vec2{160, 0});
        test.game.run(200);
        // Comparing two truth values checks both directions: a hit is required with the switch on
        // and forbidden with it off.
        EXPECT_EQ(orc.hp < DUMMY_HP, isAutoFight) << type;
    }
}

TEST(UnitOrders, AHeroWithoutASwordUsesHisFists) {
    for (const auto& [hasSword, isOrdered] :
         {std::pair(false, false), {false, true}, {true, false}, {true, true}}) {
        BattleSetup setup = straightRoad();
        setup.heroes = {{.name = "Hero1", .type = 1001}};
        // The empty braces still create an entry, and the presence of the key is what gives the
        // hero a sword.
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
    // The jump goes back 20 points but not before point 2: from 40 to 20, and from 15 to 2 instead
    // of -5.
    for (const auto& [startPoint, pointAfterwards] : {std::pair(15, 2), {40, 20}}) {
        TestBattle test;
        GameUnit& orc = test.walker(ORC, startPoint);
        test.game.run(2);
        tpBack(orc);
        const Vec2 placeAfterwards = orc.pointToGo->point(pointAfterwards);
        EXPECT_EQ(orc.position(), placeAfterwards);
        EXPECT_EQ(orc.currentPoint, pointAfterwards);
        test.game.run(20);
        EXPECT_GT(orc.position().x, placeAfterwards.x);
    }
}

TEST(UnitOrders, ATeleportSendsAWalkerOnACircularRoadBackByTwentyPoints) {
    constexpr int LAP = 60;
    BattleSetup setup = straightRoad();
    Road& road = setup.field.roads.front();
    road.clear();
    for (int point = 0; point < 3 * LAP; ++point) {
        // The remainder gives point 40 the same angle as points 100 and 160, so the three laps lie
        // exactly on each other. A place on the field therefore can't tell the laps apart, and the
        // jump has to be counted in points: to 20, 80 and 140.
        const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(point % LAP) / LAP;
        const Vec2 direction{std::cos(angle), std::sin(angle)};
        road.push_back(Vec2{500, 400} + direction * 95);
    }
    for (const int startPoint : {40, LAP + 40, 2 * LAP + 40}) {
        TestBattle test(setup);
        GameUnit& orc = test.walker(ORC, startPoint);
        tpBack(orc);
        EXPECT_EQ(orc.currentPoint, startPoint - 20);
    }
}

TEST(UnitOrders, ATamedEnemyFightsOtherEnemiesAndThenWalksOn) {
    TestBattle test;
    GameUnit& orc = test.walker(ORC, 30);
    GameUnit& knight = test.dummy(orc.position(), TEAM_PLAYER, KNIGHT);
    const GameUnit& other = test.dummy(orc.position() + Vec2{40, 0});
    knight.currentTarget = &orc;
    int endings = 0;
    TameEnemy tame(orc, {.team = TEAM_PLAYER, .time = 50, .callBack = [&] { ++endings; }});
    // Changing sides clears the knight's target at once, without a tick; otherwise he would go on
    // fighting a unit of his own team.
    EXPECT_EQ(knight.currentTarget, nullptr);
    test.game.run(40);
    tame.addTime(100);
    // After 40 of 50 ticks, 10 are left. The result is 101 and not 111, so the added 100 ticks are
    // not put on top of the remaining 10.
    EXPECT_EQ(test.runUntil([&] { return orc.team == TEAM_ENEMY; }), 101);
    const double hpOfOther = other.hp;
    EXPECT_LT(hpOfOther, DUMMY_HP);

    test.game.run(100);
    EXPECT_EQ(endings, 1);
    // Unchanged hp shows that the orc has stopped fighting his own side, and the next check that
    // he has walked past the other one.
    EXPECT_EQ(other.hp, hpOfOther);
    EXPECT_GT(orc.position().x, other.position().x + 50);
}

TEST(UnitOrders, AnEnemysDeathEndsTheFightForAllWhoFoughtHim) {
    TestBattle test;
    GameUnit& orc = test.dummy({500, 400});
    const std::array fighters{&test.dummy({460, 400}, TEAM_PLAYER, ELF),
                              &test.dummy({540, 400}, TEAM_PLAYER, ELF)};
    for (GameUnit* man : fighters) {
        // Each fighter and the orc are called to battle against each other, in both directions.
        // The orc thus has two opponents when he dies, and his death must release both at once,
        // without a tick.
        ActCallToBattle(orc, *man)();
        ActCallToBattle(*man, orc)();
    }
    orc.death();
    for (const GameUnit* man : fighters) EXPECT_FALSE(man->isInMeleBattle);
}

TEST(UnitOrders, TwoNeighbouringKnightsGiveFiveAndAllOthersCheer) {
    TestBattle test;
    const auto add = [&](int type, float x) { return &test.dummy({x, 200}, TEAM_PLAYER, type); };
    // The elf is just 10 from the knight at 300, yet that knight pairs up with the one at 200, so
    // closeness alone doesn't decide. The knights at 700 and 900 are 200 apart and form no second
    // pair.
    const std::pair<const GameUnit*, std::string> party[]{
        {add(KNIGHT, 100), "wait"}, {add(KNIGHT, 200), "give5"}, {add(KNIGHT, 300), "give5"},
        {add(ELF, 310), "wait"},    {add(KNIGHT, 700), "wait"},  {add(KNIGHT, 900), "wait"}};
    makeHappy(test.battle);
    std::map<const GameUnit*, std::string> shownClips;
    for (int tick = 0; tick < 40; ++tick) {
        for (const auto& [man, expectedClip] : party) {
            // A later clip overwrites an earlier one, so the map keeps the last one seen that
            // wasn't idle. For a unit that was idle throughout, the lookup below yields an empty
            // string and the check fails.
            if (!man->isIdle()) shownClips[man] = man->currentAnim;
        }
        test.game.frame();
    }
    for (const auto& [man, expectedClip] : party)
        EXPECT_EQ(shownClips[man], expectedClip) << man->position().x;
    // The two began 100 apart, so they must have walked towards each other.
    EXPECT_NEAR((party[1].first->position() - party[2].first->position()).length(), 40, 5);
}

TEST(UnitStates, ABossMovesOnlyWhileHisRunningClipPlays) {
    constexpr int MINOTAUR = 12;
    TestBattle test;
    const GameUnit& boss = test.put(MINOTAUR, TEAM_ENEMY, {300, 400});
    GameUnit& victim = test.dummy({400, 400}, TEAM_PLAYER);
    for (int tick = 0; tick < 400; ++tick) {
        // The victim jumps by 40 every 80 ticks, to and fro, so that the boss has to set out again
        // and again. These changes between attacking and walking are where he could slide along in
        // the wrong clip.
        if (tick % 160 == 0) victim.setPosition({400, 400});
        if (tick % 160 == 80) victim.setPosition({440, 400});
        const Vec2 before = boss.position();
        test.game.frame();
        if (boss.position() != before) ASSERT_EQ(boss.currentAnim, ANIM_RUN) << tick;
    }
}

TEST(UnitStates, AUnitStandsStillAfterATeleport) {
    TestBattle test;
    GameUnit& man = test.dummy({299, 210});
    // The unit has to be in its running clip before the jump, or the standing clip at the end
    // would prove nothing.
    man.loadSkin(ANIM_RUN);
    const Action jump = ActTpTo(man, {599, 210});
    // The action itself serves as the condition: it is called again until it reports that it is
    // done.
    ASSERT_GT(test.runUntil(jump, 10), 0);
    EXPECT_EQ(man.position(), (Vec2{599, 210}));
    EXPECT_EQ(man.currentAnim, ANIM_STAY);
}

TEST(UnitStates, AFighterStopsApproachingOnlyWhenTheEnemyIsFarOutOfReach) {
    TestBattle test;
    GameUnit& knight = test.dummy({300, 400}, TEAM_PLAYER, KNIGHT);
    GameUnit& orc = test.dummy({300 + knight.melee - 1, 400});
    knight.currentTarget = &orc;
    const std::string name = "MoveToMelleState";
    const auto approach = makeStates(knight, {&name, 1}).front();
    ASSERT_TRUE(approach->isSelect());
    State state = approach->execute();
    // The same state is updated in both cases, so the order matters: at 1.1 ranges it must go on,
    // and only then may 1.4 end it. No battle tick runs in between, so nothing else moves the two.
    for (const auto& [rangesAway, isOver] : {std::pair(1.1F, false), {1.4F, true}}) {
        orc.setPosition(knight.position() + Vec2{rangesAway * knight.melee, 0});
        EXPECT_EQ(state.update(), isOver);
    }
}

TEST(UnitStates, AWalkerTurnsAtHisSecondStepInTheOtherDirection) {
    TestBattle test;
    GameUnit& man = test.dummy({300, 400});
    man.speed.setBase(3);
    constexpr int LEFT = -1, RIGHT = 1;
    const Vec2 stepLeft{-3, 0}, stepRight{3, 0};
    man.rotateUnit(RIGHT);
    man.doMoveTo(man.position() + stepLeft);
    // One step against the direction of view doesn't turn him, but the second in a row does. The
    // single step to the right at the end therefore leaves him facing left.
    EXPECT_EQ(man.leftOrRight(), RIGHT);
    man.doMoveTo(man.position() + stepLeft);
    EXPECT_EQ(man.leftOrRight(), LEFT);
    man.doMoveTo(man.position() + stepRight);
    EXPECT_EQ(man.leftOrRight(), LEFT);
}

TEST(UnitStates, StatesThatNoShippedUnitUsesStillMoveAUnit) {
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
        // The state is the unit's whole will, so no other state of its usual list can cause the
        // movement.
        man.unitAiManager.setBase(std::make_shared<AIManager>(makeStates(man, {&name, 1})));
        EXPECT_GT(test.runUntil([&] { return !ifIsOnPoint(man, start); }, 450), 0) << name;
        man.parentTower = nullptr;
    }
}

TEST(UnitStates, EveryUnitOfTheRosterFightsOrWalks) {
    TestBattle test;
    for (const auto& [type, data] : test.game.roster.all()) {
        const auto hasState = [&states = data.statesArray](std::string_view partOfName) {
            return std::ranges::any_of(states, [&](const std::string& name) {
                // Part of a name is enough: "MoveTo" also finds "MoveToMelleState".
                return name.find(partOfName) != name.npos;
            });
        };
        SCOPED_TRACE("Man" + std::to_string(type));
        GameUnit& man = test.walker(type, 30);
        man.lifeCount = 0;
        const Vec2 start = man.position();
        if (hasState("MoveLineState")) {
            EXPECT_GT(test.runUntil([&] { return man.position().x > start.x + 5; }, 100), 0);
        }

        const bool onlyTalks = data.attackCommand.get<std::string>("command") == "SayText";
        for (const bool isRanged : {true, false}) {
            const bool canFight = hasState("MoveTo") && !onlyTalks;
            const bool canAttack = isRanged ? hasState("DistAttack") : canFight;
            if (!canAttack) continue;
            // With speed 0 the unit can't walk up to the victim 45 away, so a hit in the first
            // pass has to come from a distance. The second pass gives it back its own speed.
            man.speed.setBase(isRanged ? 0 : data.speed);
            GameUnit& victim = test.dummy(man.position() + Vec2{45, 0}, TEAM_PLAYER);
            if (!isRanged) {
                ActCallToBattle(victim, man)();
                man.addUrgentState(StayState(1));
            }
            EXPECT_GE(test.runUntil([&] { return victim.hp < DUMMY_HP; }, 400), 0) << isRanged;
            victim.deleteIt();
        }
        man.deleteIt();
    }
}

}  // namespace
}  // namespace ravel
