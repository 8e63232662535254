/*
 * Runs whole battles and checks their clock, their outcome and how they cope with errors. Frames
 * drive ticks at the chosen speed, and tokens can hold back the clock, the outcome or the last
 * scene. An outcome is first decided, then settled with the host and finally shown as the result,
 * and several tests step in between these stages. Others compare complete courses of a fight,
 * plant faults in skills, wills and scripts, or listen to the sounds that were started.
 */
#include "battle/BattleKinds.h"
#include "battle/Waves.h"
#include "battle/towers/Tower.h"
#include "services/constants/BattleRules.h"
#include "services/constants/Clips.h"
#include "services/events/BattleEvents.h"
#include "support/SoundingGame.h"
#include "support/TestBattle.h"

namespace ravel {
namespace {

TEST(Battle, RunsTicksAtItsSpeedAndNoneWhileAnyPauseIsHeld) {
    TestBattle test;
    for (const auto& [speed, ticksInTenFrames] :
         {std::pair(Speed::Normal, 10), {Speed::Double, 20}, {Speed::Slow, 2}}) {
        // The battle is shared by all three speeds, so each is measured as a difference. At the
        // slow speed one tick takes five frames.
        const int before = test.battle.tickCount();
        test.battle.setSpeed(speed);
        test.game.run(10);
        EXPECT_EQ(test.battle.tickCount() - before, ticksInTenFrames);
    }
    // Two pauses are taken and one is given back. The other must still stop the clock on its own.
    const Token heldPause = test.battle.pauseGame();
    Token endedPause = test.battle.pauseGame();
    endedPause.reset();
    test.game.run(10);
    // The battle is still at the slow speed, so a pause that failed would add 2 ticks to these 32.
    EXPECT_EQ(test.battle.tickCount(), 10 + 20 + 2);
}

TEST(Battle, MovesAWalkerByItsSpeedInEveryTick) {
    TestBattle test;
    const GameUnit& orc = test.walker(ORC);
    test.game.run(10);
    for (int tick = 0; tick < 200; ++tick) {
        const Vec2 before = orc.position();
        test.game.frame();
        // Stops at the first wrong step, since otherwise one fault could be reported 200 times.
        ASSERT_NEAR((orc.position() - before).length(), orc.speed, 1e-3);
    }
}

TEST(Battle, IsLostWhenTheLivesRunOutAndPassingEnemiesStillPayCoins) {
    TestBattle test(straightRoad({{{{ORC, 5}}}}));
    test.battle.waves().startNextWave();
    // A result above 0 means that the condition came true. It has to be asserted, because the next
    // line reads a result that would otherwise not exist.
    ASSERT_GT(test.runUntil([&] { return test.battle.result().has_value(); }), 0);
    EXPECT_FALSE(test.battle.result()->isWon);
    // All five orcs reach the end of the road, and each still pays its coins on top of the initial
    // money.
    EXPECT_EQ(test.battle.money(), START_MONEY + 5 * test.game.roster.getData(ORC).coinsCount);
}

TEST(Battle, IsWonByAKnightAndShowsNoResultWhileItsEndIsHeld) {
    TestBattle test;
    Token heldEnd;
    // The end is held from within the event that announces it, so the token exists before the
    // battle can go on to its result.
    test.game.observer.addEventListener(
        test.battle.scope, GAME_ENDED, [&](const GameEnd& end) { heldEnd = end.battle.holdEnd(); });
    test.battle.towerArray()[0]->grade({test.game.cardDefinitions, {"Knight"}}, 1);
    test.battle.waves().startNextWave();
    ASSERT_GT(test.runUntil([&] { return heldEnd != nullptr; }), 0);
    // Far longer than the 125 frames that suffice below once the token is released, so a missing
    // result here is due to the token.
    test.game.run(500);
    EXPECT_FALSE(test.battle.result());

    heldEnd.reset();
    test.game.run(125);
    ASSERT_TRUE(test.battle.result());
    EXPECT_TRUE(test.battle.result()->isWon);
    EXPECT_EQ(test.battle.result()->lives, 5);
}

struct RecordingHost : BattleHost {
    void showPauseMenu(const Token&) override { ++pauses; }
    // Appends instead of overwriting, so a battle that is settled twice gives a list of two and
    // fails the comparison.
    Callback settleResult(const BattleResult& result) override {
        settledWins.push_back(result.isWon);
        return [] {};
    }
    int pauses = 0;
    std::vector<bool> settledWins;
};

TEST(Battle, CanStillBeLostForTenTicksAfterItsWinUnlessItIsInterrupted) {
    enum { Nothing, LastLifeLost, LostTooLate, Interrupted };
    for (const auto& [event, isWon] : {std::pair(Nothing, true),
                                       {LastLifeLost, false},
                                       {LostTooLate, true},
                                       {Interrupted, true}}) {
        TestGame game;
        RecordingHost host;
        BattleSetup setup = straightRoad();
        // Leaves the player a single life, so one passing enemy is enough to lose.
        setup.balance.monstersTotal = 1;
        GameEngine battle(game, game.stage, setup, host);
        GameUnit& orc = *battle.createMan({.type = ORC, .position = {500, 400}});
        int wins = 0;
        battle.won.connect([&] { ++wins; });

        battle.decide(true);
        // Half of the ten ticks are over, and the host must not have been told of the win yet.
        game.run(5);
        EXPECT_TRUE(host.settledWins.empty());
        if (event == Interrupted) battle.settle();
        // Now 5 + 10 = 15 ticks have passed since the decision, so the lost life comes after the
        // ten that count. Without this line it comes after 5 and turns the win into a defeat.
        if (event == LostTooLate) game.run(10);
        if (event != Nothing) game.observer.dispatchEvent(ENEMY_PASS, orc);
        // Asked for in all four cases, and refused in each of them. Where the outcome is still
        // open, the request settles it at once or leaves it to the ten ticks, but no menu may
        // appear.
        battle.showPauseMenu();
        game.run(300);
        EXPECT_EQ(host.settledWins, std::vector{isWon}) << event;
        // The signal is sent once for a win and not at all for a defeat, so its count equals the
        // outcome read as 1 or 0.
        EXPECT_EQ(wins, isWon) << event;
        EXPECT_EQ(host.pauses, 0) << "the player could leave, and lose his win";
        ASSERT_TRUE(battle.result());
        EXPECT_EQ(battle.result()->isWon, isWon) << event;
    }
}

// The same type can give either answer: MUMBLEBARK counts as the boss who took 25 lives but not
// 45. A single ORC that takes the only life is still no boss.
TEST(Battle, KnowsWhetherABossOrACrowdTookTheLives) {
    constexpr int HORACE = 12, MUMBLEBARK = 72, OCTOPUS = 92;
    for (const auto& [type, lives, isBoss] : {std::tuple(ORC, 5, false),
                                              {HORACE, 5, true},
                                              {MUMBLEBARK, 25, true},
                                              {MUMBLEBARK, 45, false},
                                              {ORC, 1, false},
                                              {OCTOPUS, 5, false}}) {
        BattleSetup setup = straightRoad();
        setup.balance.monstersTotal = lives;
        TestBattle test(setup);
        // The number of enemies isn't fixed, because one pass may cost more than one life. The
        // loop ends only because each event lowers the lives before it returns.
        while (test.battle.lives() > 0) {
            GameUnit& enemy = *test.battle.createMan({.type = type, .position = {500, 400}});
            test.game.observer.dispatchEvent(ENEMY_PASS, enemy);
        }
        EXPECT_EQ(test.battle.hasBossPassed(), isBoss) << type << " " << lives;
    }
}

TEST(Battle, IsSettledBeforeItsLastSceneButNotWhileItsOutcomeIsHeld) {
    TestGame game;
    RecordingHost host;
    GameEngine battle(game, game.stage, straightRoad(), host);
    // The two tokens hold different stages: the first keeps the outcome from being settled, the
    // second keeps the result from being shown afterwards.
    Token heldOutcome = battle.holdOutcome(), heldEnd = battle.holdEnd();
    battle.decide(true);
    game.run(100);
    // Has no effect while the outcome is held, even though 100 frames have passed since the
    // decision. The pause menu therefore still opens.
    battle.settle();
    battle.showPauseMenu();
    EXPECT_EQ(host.pauses, 1) << "the player can still lose";
    EXPECT_TRUE(host.settledWins.empty());
    // Replaces the earlier decision for a win, which is possible because nothing has been settled
    // yet. Two frames after the token is released the host hears of the defeat.
    battle.decide(false);
    heldOutcome.reset();
    game.run(2);
    EXPECT_EQ(host.settledWins, std::vector{false});

    // Comes too late: the defeat is settled, so neither the host nor the result may change. The
    // menu stays shut as well, hence the count of 1.
    battle.decide(true);
    battle.showPauseMenu();
    EXPECT_EQ(host.pauses, 1);
    heldEnd.reset();
    game.run(400);
    ASSERT_TRUE(battle.result());
    EXPECT_FALSE(battle.result()->isWon) << "it was settled as lost";
    EXPECT_EQ(host.settledWins.size(), 1);
}

/// Returns the position and health of every unit in each tick, until the fight is over.
std::vector<float> courseOf(std::uint64_t seed, Speed speed) {
    BattleSetup setup = straightRoad({{{{ORC, 6}}}});
    setup.seed = seed;
    std::vector<float> course;
    TestBattle test(setup);
    test.battle.setSpeed(speed);
    test.battle.towerArray()[0]->grade({test.game.cardDefinitions, {"Knight"}}, 1);
    test.battle.waves().startNextWave();
    test.game.observer.addEventListener(test.battle.scope, ENTER_FRAME, [&] {
        // At double speed a frame may run one more tick after the end of the fight. Without this
        // check the courses would differ in length although the fight was the same.
        if (test.battle.isGameOwer()) return;
        for (const GameUnit* unit : test.battle.manArray()) {
            course.insert(course.end(),
                          {unit->position().x, unit->position().y, static_cast<float>(unit->hp)});
        }
    });
    test.runUntil([&] { return test.battle.isGameOwer(); });
    return course;
}

TEST(Battle, DependsOnItsSeedAndNotOnItsSpeed) {
    // The numbers must be equal to the last bit, so anything in a battle that counts frames
    // instead of ticks would show up here.
    EXPECT_EQ(courseOf(5, Speed::Normal), courseOf(5, Speed::Double));
    EXPECT_NE(courseOf(5, Speed::Normal), courseOf(6, Speed::Normal));
}

/// A skill with an error in one of its functions: the one that `faultyHook` names.
struct Faulty final : Spell {
    // Every hook is overridden and harmless except for the one named, so each run of the test
    // below tries a single fault.
    Faulty(GameUnit& man, std::string faultyHook) : Spell(man), faultyHook(std::move(faultyHook)) {}
    void update() override { throwIfFaulty("update"); }
    bool isSelect() override {
        throwIfFaulty("isSelect");
        return false;
    }
    void setDamage(GameUnit&, const Hit&) override { throwIfFaulty("setDamage"); }
    double haveDamage(const Hit& hit) override {
        throwIfFaulty("haveDamage");
        // Passes the damage on unchanged, so that the hit goes through as it would without the
        // skill.
        return hit.damage;
    }
    void changeAnim(std::string_view) override { throwIfFaulty("changeAnim"); }
    void remove() override { throwIfFaulty("remove"); }

    void throwIfFaulty(std::string_view hook) const {
        if (hook == faultyHook) throw std::runtime_error("a fault in a skill");
    }
    const std::string faultyHook;
};

struct FaultyState final : StateFactory {
    bool isSelect() override { throw std::runtime_error("a fault in a will"); }
    State execute() override { return {nullptr, {}}; }
};

TEST(Battle, OutlivesFaultsInSkillsWillsAndScripts) {
    int errors = 0;
    Platform platform = testPlatform();
    // Counts messages of the level Error alone. The battle catches the faults itself, so the log
    // is the place where they can be seen.
    platform.logSink = [&](Log::Level level, const std::string&) {
        if (level == Log::Level::Error) ++errors;
    };
    TestGame game(platform);
    auto& kinds = game.shared<BattleKinds>();
    kinds.spells.add("FaultySpell", [](GameUnit& man, const Record& entry) {
        return std::make_unique<Faulty>(man, entry.get<std::string>("hook"));
    });
    kinds.elements.add(
        "Faulty", [](GameEngine&, Scope&) { throw std::runtime_error("a fault in a script"); });
    BattleSetup setup = straightRoad();
    setup.rules.Elements = {"Faulty"};
    BattleHost host;
    GameEngine battle(game, game.stage, setup, host);
    // The script throws while the battle is being constructed. The battle must exist all the same
    // and have logged it once.
    EXPECT_EQ(errors, 1);

    int ticks = 0;
    GameUnit& knight = *battle.createMan({.type = KNIGHT, .team = TEAM_PLAYER, .position = {}});
    for (const char* hook :
         {"update", "isSelect", "setDamage", "haveDamage", "changeAnim", "remove"}) {
        // Set back for each hook, while the ticks go on adding up over all six foes.
        errors = 0;
        GameUnit& foe = *battle.createMan({.type = KNIGHT, .position = {100, 100}});
        foe.addSpells(std::array{
            Record::parse(R"({"name": "FaultySpell", "hook": ")" + std::string(hook) + "\"}")});
        game.run(2);
        // Blows are exchanged in both directions, so the foe's skill is called both as the one who
        // strikes and as the one who is struck.
        foe.setDamage(knight, {.damage = 1});
        knight.setDamage(foe, {.damage = 1});
        foe.loadSkin(ANIM_ATTACK1);
        // Reaches the hook remove. Two more frames then show that the battle goes on after a skill
        // has failed during a death.
        foe.death();
        game.run(2);
        ticks += 4;
        EXPECT_EQ(battle.tickCount(), ticks) << hook;
        // Exactly one error for each hook: none would mean that the hook wasn't called, and more
        // that a faulty skill is reported again and again.
        EXPECT_EQ(errors, 1) << hook;
    }
    errors = 0;
    const auto will = std::make_shared<AIManager>(StateList{});
    // The only state of this will throws when it is polled, so every poll fails and execute() is
    // not reached.
    will->addState(std::make_shared<FaultyState>(), false);
    knight.unitAiManager.setBase(will);
    game.run(20);
    EXPECT_EQ(battle.tickCount(), ticks + 20);
    EXPECT_EQ(errors, 1) << "the knight's AI rests for a while after an error";
}

TEST(Battle, HealsAUnitThoughAListenerAddsUnitsMeanwhile) {
    TestBattle test;
    GameUnit& knight = test.dummy({100, 100}, TEAM_PLAYER);
    knight.hp = 1;
    knight.hpRegen = 1;
    // Connected after the health was set to 1, so that the first change it hears of is the
    // healing. The hundred new units make the battle's list grow while it may still be going
    // through it.
    knight.hpChanged.connect([&] {
        for (int added = 0; added < 100; ++added) test.put(KNIGHT, TEAM_PLAYER, {200, 200});
    });
    test.game.run(31);
    EXPECT_GT(knight.hp, 1);
    // The knight and one hundred others: the listener ran exactly once within the 31 frames.
    EXPECT_EQ(test.battle.manArray().size(), 101);
}

using SoundingBattle = SoundingGame;

TEST_F(SoundingBattle, PlaysEachKindOfShotOnceWhenManyArchersShootTogether) {
    BattleHost host;
    GameEngine battle(game, game.stage, straightRoad(), host);
    GameUnit& target = *battle.createMan({.type = ORC, .position = {400, 300}});
    // The target stands still, so it stays within reach and all the archers have the same distance
    // to it.
    target.speed.setBase(0);
    for (int archer = 0; archer < 20; ++archer)
        battle.createMan({.type = ELF, .team = TEAM_PLAYER, .position = {350, 300}});
    const auto shots = [this] {
        return std::ranges::count_if(
            audio.started(), [](const auto& name) { return name.starts_with("archer_shoot"); });
    };
    // Ends with the first frame in which anything is shot, so the count below covers that one
    // frame and not a series of volleys.
    for (int frame = 0; frame < 200 && shots() == 0; ++frame) game.frame();
    EXPECT_EQ(shots(), 3) << "one of each kind, in one frame";
}

TEST_F(SoundingBattle, StopsItsSoundsWhenItsResultIsShown) {
    BattleHost host;
    GameEngine battle(game, game.stage, straightRoad(), host);
    battle.decide(true);
    game.run(60);
    // Nobody is left to stop this loop once the field is removed.
    sounds.playLoopSound("toilet");
    EXPECT_THAT(audio.heard(), testing::Contains("toilet"));
    // Long enough for the result to appear, 180 frames after the decision. The check before it
    // proves that the loop was really playing.
    game.run(120);
    ASSERT_TRUE(battle.result());
    EXPECT_THAT(audio.heard(), testing::Not(testing::Contains("toilet")));
}

}  // namespace
}  // namespace ravel
