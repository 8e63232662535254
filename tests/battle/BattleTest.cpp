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

TEST(Battle, FramesBecomeTicksAtTheGamesSpeed) {
    TestBattle test;
    for (const auto& [speed, ticks] :
         {std::pair(Speed::Normal, 10), {Speed::Double, 20}, {Speed::Slow, 2}}) {
        const int before = test.battle.tickCount();
        test.battle.setSpeed(speed);
        test.game.run(10);
        EXPECT_EQ(test.battle.tickCount() - before, ticks);
    }
    const Token pause = test.battle.pauseGame();
    test.battle.pauseGame().reset();
    test.game.run(10);
    EXPECT_EQ(test.battle.tickCount(), 32);
}

TEST(Battle, AWalkerMakesItsSpeedInEveryTick) {
    TestBattle test;
    const GameUnit& orc = test.walker(ORC);
    test.game.run(10);
    for (int tick = 0; tick < 200; ++tick) {
        const Vec2 before = orc.position();
        test.game.frame();
        ASSERT_NEAR((orc.position() - before).length(), orc.speed, 1e-3);
    }
}

TEST(Battle, IsLostWhenTheLivesRunOutThoughEnemiesStillPay) {
    TestBattle test(straightRoad({{{{ORC, 5}}}}));
    test.battle.waves().startNextWave();
    ASSERT_GT(test.runUntil([&] { return test.battle.result().has_value(); }), 0);
    EXPECT_FALSE(test.battle.result()->isWon);
    EXPECT_EQ(test.battle.money(), 200 + 5 * test.game.roster.getData(ORC).coinsCount);
}

TEST(Battle, IsWonByAKnightAndItsEndCanBeHeld) {
    TestBattle test;
    Token held;
    test.game.observer.addEventListener(test.battle.scope, GAME_ENDED,
                                        [&](const GameEnd& end) { held = end.battle.holdEnd(); });
    test.battle.towerArray()[0]->grade({test.game.cardDefinitions, {"Knight"}}, 1);
    test.battle.waves().startNextWave();
    ASSERT_GT(test.runUntil([&] { return held != nullptr; }), 0);
    test.game.run(500);
    EXPECT_FALSE(test.battle.result());

    held.reset();
    test.game.run(125);
    ASSERT_TRUE(test.battle.result());
    EXPECT_TRUE(test.battle.result()->isWon);
    EXPECT_EQ(test.battle.result()->lives, 5);
}

struct Referee : BattleHost {
    void showPauseMenu(const Token&) override { ++pauses; }
    Callback settleResult(const BattleResult& result) override {
        settled.push_back(result.isWon);
        return [] {};
    }
    int pauses = 0;
    std::vector<bool> settled;
};

TEST(Battle, CanStillBeLostForTenTicksAfterItsWinUnlessItIsInterrupted) {
    enum { Nothing, LastLifeLost, LostTooLate, Interrupted };
    for (const auto& [event, isWon] : {std::pair(Nothing, true),
                                       {LastLifeLost, false},
                                       {LostTooLate, true},
                                       {Interrupted, true}}) {
        TestGame game;
        Referee host;
        BattleSetup setup = straightRoad();
        setup.balance.monstersTotal = 1;
        GameEngine battle(game, game.stage, setup, host);
        GameUnit& orc = *battle.createMan({.type = ORC, .position = {500, 400}});
        int wins = 0;
        battle.won.connect([&] { ++wins; });

        battle.decide(true);
        game.run(5);
        EXPECT_TRUE(host.settled.empty());
        if (event == Interrupted) battle.settle();
        if (event == LostTooLate) game.run(10);
        if (event != Nothing) game.observer.dispatchEvent(ENEMY_PASS, orc);
        battle.showPauseMenu();
        game.run(300);
        EXPECT_EQ(host.settled, std::vector{isWon}) << event;
        EXPECT_EQ(wins, isWon) << event;
        EXPECT_EQ(host.pauses, 0) << "he could leave, and lose his win";
        ASSERT_TRUE(battle.result());
        EXPECT_EQ(battle.result()->isWon, isWon) << event;
    }
}

TEST(Battle, TellsAGiantWhoTakesAllLivesFromACrowd) {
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
        while (test.battle.lives() > 0) {
            GameUnit& enemy = *test.battle.createMan({.type = type, .position = {500, 400}});
            test.game.observer.dispatchEvent(ENEMY_PASS, enemy);
        }
        EXPECT_EQ(test.battle.hasBossPassed(), isBoss) << type << " " << lives;
    }
}

TEST(Battle, IsSettledBeforeItsLastSceneButNotWhileADuelCanTurnIt) {
    TestGame game;
    Referee host;
    GameEngine battle(game, game.stage, straightRoad(), host);
    Token duel = battle.holdOutcome(), scene = battle.holdEnd();
    battle.decide(true);
    game.run(100);
    battle.settle();
    battle.showPauseMenu();
    EXPECT_EQ(host.pauses, 1) << "he can still lose";
    EXPECT_TRUE(host.settled.empty());
    battle.decide(false);
    duel.reset();
    game.run(2);
    EXPECT_EQ(host.settled, std::vector{false});

    battle.decide(true);
    battle.showPauseMenu();
    EXPECT_EQ(host.pauses, 1);
    scene.reset();
    game.run(400);
    ASSERT_TRUE(battle.result());
    EXPECT_FALSE(battle.result()->isWon) << "as it was settled";
    EXPECT_EQ(host.settled.size(), 1);
}

/// Everybody's place and health, tick by tick.
std::vector<float> courseOf(std::uint64_t seed, Speed speed) {
    BattleSetup setup = straightRoad({{{{ORC, 6}}}});
    setup.seed = seed;
    std::vector<float> course;
    TestBattle test(setup);
    test.battle.setSpeed(speed);
    test.battle.towerArray()[0]->grade({test.game.cardDefinitions, {"Knight"}}, 1);
    test.battle.waves().startNextWave();
    test.game.observer.addEventListener(test.battle.scope, ENTER_FRAME, [&] {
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
    EXPECT_EQ(courseOf(5, Speed::Normal), courseOf(5, Speed::Double));
    EXPECT_NE(courseOf(5, Speed::Normal), courseOf(6, Speed::Normal));
}

/// Every hook throws, but only one of them is ever called.
struct Faulty final : Spell {
    Faulty(GameUnit& man, std::string hook) : Spell(man), hook(std::move(hook)) {}
    void update() override { fail("update"); }
    bool isSelect() override { return fail("isSelect"); }
    void setDamage(GameUnit&, const Hit&) override { fail("setDamage"); }
    double haveDamage(const Hit& hit) override { return fail("haveDamage") ? 0 : hit.damage; }
    void changeAnim(std::string_view) override { fail("changeAnim"); }
    void remove() override { fail("remove"); }

    bool fail(std::string_view called) const {
        if (called == hook) throw std::runtime_error("a fault in a skill");
        return false;
    }
    const std::string hook;
};

struct FaultyWill final : StateFactory {
    bool isSelect() override { throw std::runtime_error("a fault in a will"); }
    State execute() override { return {nullptr, {}}; }
};

TEST(Battle, OutlivesFaultsInSkillsWillsAndScripts) {
    int errors = 0;
    Platform platform = testPlatform();
    platform.logSink = [&](Log::Level level, const std::string&) {
        errors += level == Log::Level::Error;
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
    EXPECT_EQ(std::exchange(errors, 0), 1);

    int ticks = 0;
    GameUnit& knight = *battle.createMan({.type = KNIGHT, .team = TEAM_PLAYER, .position = {}});
    for (const char* hook :
         {"update", "isSelect", "setDamage", "haveDamage", "changeAnim", "remove"}) {
        GameUnit& foe = *battle.createMan({.type = KNIGHT, .position = {100, 100}});
        foe.addSpells(std::array{
            Record::parse(R"({"name": "FaultySpell", "hook": ")" + std::string(hook) + "\"}")});
        game.run(2);
        foe.setDamage(knight, {.damage = 1});
        knight.setDamage(foe, {.damage = 1});
        foe.loadSkin(ANIM_ATTACK1);
        foe.death();
        game.run(2);
        EXPECT_EQ(battle.tickCount(), ticks += 4) << hook;
        EXPECT_EQ(std::exchange(errors, 0), 1) << hook;
    }
    const auto will = std::make_shared<AIManager>(StateList{});
    will->addState(std::make_shared<FaultyWill>(), false);
    knight.unitAiManager.setBase(will);
    game.run(20);
    EXPECT_EQ(battle.tickCount(), ticks + 20);
    EXPECT_EQ(errors, 1) << "he thinks again after a while";
}

TEST(Battle, HealsItsArmyThoughAListenerCallsInMore) {
    TestBattle test;
    GameUnit& knight = test.dummy({100, 100}, TEAM_PLAYER);
    knight.hp = 1;
    knight.hpRegen = 1;
    knight.hpChanged.connect([&] {
        for (int i = 0; i < 100; ++i) test.put(KNIGHT, TEAM_PLAYER, {200, 200});
    });
    test.game.run(31);
    EXPECT_GT(knight.hp, 1);
    EXPECT_EQ(test.battle.manArray().size(), 101);
}

using SoundingBattle = SoundingGame;

TEST_F(SoundingBattle, LetsArchersWhoShootTogetherBeHeardTogether) {
    BattleHost host;
    GameEngine battle(game, game.stage, straightRoad(), host);
    battle.createMan({.type = ORC, .position = {400, 300}})->speed.setBase(0);
    for (int i = 0; i < 20; ++i)
        battle.createMan({.type = ELF, .team = TEAM_PLAYER, .position = {350, 300}});
    const auto shots = [this] {
        return std::ranges::count_if(
            audio.started(), [](const auto& name) { return name.starts_with("archer_shoot"); });
    };
    for (int frame = 0; frame < 200 && shots() == 0; ++frame) game.frame();
    EXPECT_EQ(shots(), 3) << "one of each kind, in one frame";
}

TEST_F(SoundingBattle, FallsSilentWhenItsResultIsShown) {
    BattleHost host;
    GameEngine battle(game, game.stage, straightRoad(), host);
    battle.decide(true);
    game.run(60);
    sounds.playLoopSound("toilet");  // whoever stops it goes with the field
    EXPECT_THAT(audio.heard(), testing::Contains("toilet"));
    game.run(120);
    ASSERT_TRUE(battle.result());
    EXPECT_THAT(audio.heard(), testing::Not(testing::Contains("toilet")));
}

}  // namespace
}  // namespace ravel
