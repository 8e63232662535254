// Checks what the witches and the queen's ritual, which stand beside the road, do to the battle.
#include <gtest/gtest.h>

#include "battle/Waves.h"
#include "levels/Pupil.h"
#include "services/constants/BattleRules.h"
#include "services/events/BattleEvents.h"
#include "skills/Skills.h"

namespace ravel {
namespace {

/// A level without its player: nobody calls the first wave, and the field is empty.
struct DuskIsle {
    explicit DuskIsle(const std::string& level, int startWave = 1)
        : battle(withSkills(game), game.stage, setupOf(level, startWave), host) {
        for (GameUnit* man : std::vector(battle.manArray())) man->deleteIt();
    }

    static Game& withSkills(Game& game) {
        skills::registerAll(game);
        return game;
    }

    BattleSetup setupOf(const std::string& level, int startWave) {
        BattleSetup setup = setupOfLevel(game, level);
        setup.startWave = startWave;
        return setup;
    }
    GameUnit& dummy(Vec2 place, int team, int type = KNIGHT) {
        GameUnit& man = *battle.createMan({.type = type, .team = team, .position = place});
        man.unitAiManager.setBase(std::make_shared<AIManager>(StateList{}));
        man.hp = man.maxHp = DUMMY_HP;
        return man;
    }
    void announce(int wave) {
        game.observer.dispatchEvent(START_WAVE, {wave, battle.waves().waveCount(), "darkElf7"});
    }
    void tick(int count) {
        for (int done = 0; done < count; ++done) battle.tick();
    }

    NewGame game;
    BattleHost host;
    GameEngine battle;
};

/// Ticks from the first wave to the witches' first cast, and from that to its stun.
constexpr int FIRST_CAST = 300, CASTING = 17 + 90;

bool isStunned(const GameUnit& man) { return man.isHaveCast("Stun"); }
auto countStunned(const std::vector<GameUnit*>& units) {
    return std::ranges::count_if(units, [](const GameUnit* unit) { return isStunned(*unit); });
}

TEST(CaptainsGrief, ShowsTheCaptainInHisOwnEquipment) {
    const std::string hat = "items/KnightHead/Helmet";
    NewGame game;
    BattleHost host;
    BattleSetup setup = setupOfLevel(game, "darkElf1");
    for (HeroSetup& hero : setup.heroes) hero.outfit = {{"Helmet", hat}};
    GameEngine battle(game, game.stage, setup, host);
    for (const Ref<Node>& node : battle.mcUnitsContainer->children()) {
        const auto captain = std::dynamic_pointer_cast<BoneSprite>(node);
        if (!captain || captain->animation() != "knees") continue;
        const Picture& worn = captain->changePart("Helmet", {}).front();
        EXPECT_EQ(&worn, &game.pictures.sequence("items", hat).front());
        return;
    }
    FAIL() << "nobody kneels";
}

TEST(Witches, CastMoreOftenTheMoreWavesHaveCome) {
    // The witches first cast 300 ticks after wave 1 has begun, and their roots stun 17 + 90 ticks
    // later. From then on the last wave that has begun decides: they rest for 150 ticks, and for
    // 120 more for each wave that is still to come.
    for (const auto& [wave, timeToNextCast] : {std::pair{1, 1230}, {5, 750}, {10, 150}}) {
        DuskIsle isle("darkElf7");
        const GameUnit& man = isle.dummy({200, 700}, TEAM_PLAYER);
        isle.announce(1);
        if (wave != 1) isle.announce(wave);
        isle.tick(FIRST_CAST + CASTING - 3);
        EXPECT_FALSE(isStunned(man));
        isle.tick(8);
        EXPECT_TRUE(isStunned(man));
        isle.tick(timeToNextCast - 12);
        EXPECT_FALSE(isStunned(man)) << wave;
        isle.tick(16);
        EXPECT_TRUE(isStunned(man)) << wave;
    }
}

TEST(Witches, StunWhoeverStandsInTheirRingWhenItCloses) {
    DuskIsle isle("darkElf7");
    std::vector<GameUnit*> soldiers;
    for (const float x : {100.F, 200.F, 300.F, 400.F})
        soldiers.push_back(&isle.dummy({x, 700}, TEAM_PLAYER));
    isle.announce(1);
    isle.tick(FIRST_CAST + CASTING + 5);
    EXPECT_EQ(countStunned(soldiers), 2);

    isle.tick(1230 - 60);
    std::vector<GameUnit*> orcs;
    for (GameUnit* man : soldiers) {
        orcs.push_back(&isle.dummy(man->position(), TEAM_ENEMY, ORC));
        man->setPosition({man->position().x, 600});
    }
    EXPECT_EQ(countStunned(soldiers), 0);
    isle.tick(70);
    EXPECT_EQ(countStunned(soldiers), 0);
    EXPECT_EQ(countStunned(orcs), 2);
}

TEST(Finale, IsWonWhenTheQueensBrotherDies) {
    DuskIsle isle("darkElf7");
    isle.announce(8);
    isle.tick(1);
    EXPECT_TRUE(isle.battle.manArray().empty());
    isle.announce(9);
    ASSERT_EQ(isle.battle.manArray().size(), 1U);
    isle.battle.manArray().front()->haveDemage({.damage = 1e6});
    isle.game.run(100);
    EXPECT_TRUE(isle.battle.isGameOwer());
    isle.game.run(600);
    ASSERT_TRUE(isle.battle.result());
    EXPECT_TRUE(isle.battle.result()->isWon);
}

/// Removes everybody but the queen's brother, and takes that share of his health every second.
/// Returns the frames from the end of the last wave to the result.
int fightBrother(DuskIsle& isle, double share) {
    isle.tick(1);  // after this tick the deleted units have left the list
    isle.announce(9);
    GameUnit& brother = *isle.battle.manArray().front();
    isle.battle.waves().startNextWave();
    int framesAlone = 0;
    while (framesAlone < 15'000 && !isle.battle.result()) {
        for (GameUnit* man : std::vector(isle.battle.manArray())) {
            if (man != &brother) man->deleteIt();
        }
        isle.game.frame();
        if (isle.battle.waves().currentWave() <= isle.battle.waves().waveCount()) continue;
        ++framesAlone;
        const bool isSecondOver = framesAlone % FRAMES_PER_SECOND == 0;
        if (isSecondOver && share > 0 && !brother.isDead)
            brother.haveDemage({.damage = share * brother.maxHp, .damageType = DamageType::PURE});
    }
    return framesAlone;
}

TEST(Finale, IsLostWhenNobodyHurtsHim) {
    DuskIsle isle("darkElf7", 10);
    fightBrother(isle, 0);
    ASSERT_TRUE(isle.battle.result());
    EXPECT_FALSE(isle.battle.result()->isWon);
}

TEST(Finale, GoesOnWhileSomebodyHurtsHim) {
    DuskIsle isle("darkElf7", 10);
    constexpr int FIVE_MINUTES = 5 * 60 * FRAMES_PER_SECOND;
    EXPECT_GT(fightBrother(isle, 1. / 400), FIVE_MINUTES);
    ASSERT_TRUE(isle.battle.result());
    EXPECT_TRUE(isle.battle.result()->isWon);
}

TEST(Ritual, WinsTheBattleDuringTheLastWave) {
    for (const bool isLostMeanwhile : {false, true}) {
        DuskIsle isle("darkElf6", 10);
        isle.dummy({20, 740}, TEAM_ENEMY, ORC);  // an enemy who keeps the battle from ending
        isle.tick(1000);
        isle.battle.waves().startNextWave();
        isle.tick(450);
        EXPECT_FALSE(isle.battle.isGameOwer());
        if (isLostMeanwhile) isle.battle.decide(false);
        isle.game.run(2000);
        ASSERT_TRUE(isle.battle.result());
        EXPECT_EQ(isle.battle.result()->isWon, !isLostMeanwhile);
    }
}

/// By then the ritual's brute hasn't even arrived.
TEST(Ritual, DoesNotWinDuringAShortLastWave) {
    BattleSetup setup = straightRoad();
    setup.rules.Elements = {"darkElf6"};
    TestBattle test(setup, levels::registerAll);
    test.dummy({20, 740});  // an enemy who keeps the battle from ending
    test.battle.waves().startNextWave();
    ASSERT_NE(test.runUntil([&] { return test.battle.waves().currentWave() == 2; }, 300), -1);
    test.game.run(4000);
    EXPECT_FALSE(test.battle.isGameOwer());
}

TEST(Ritual, GoesOnUntilThePlayerCallsTheLastWave) {
    DuskIsle isle("darkElf6");
    const auto figures = [&isle] { return isle.battle.mcUnitsContainer->children(); };
    isle.tick(1000);
    const auto before = std::ssize(figures());
    isle.tick(20'000);  // long enough for the knight to leave and for the brute to take a break
    const std::vector<Ref<Node>> late = figures();
    EXPECT_NEAR(static_cast<double>(late.size()), static_cast<double>(before), 12);
    isle.tick(1000);
    EXPECT_NE(figures(), late);
    EXPECT_FALSE(isle.battle.isGameOwer());
}

/// A flyer counts as one of the two, but doesn't get sick.
TEST(Ritual, MakesTwoSoldiersSickWhereAThrownHeadLands) {
    for (const bool areFlyersFirst : {false, true}) {
        DuskIsle isle("darkElf6");
        const auto fillField = [&isle](bool isFlying) {
            for (int x = 312; x <= 712; x += 20) {
                for (int y = 512; y <= 712; y += 20) {
                    const Vec2 place{static_cast<float>(x), static_cast<float>(y)};
                    isle.dummy(place, TEAM_PLAYER).isFlying.setBase(isFlying);
                }
            }
        };
        if (areFlyersFirst) fillField(true);
        fillField(false);
        std::set<GameUnit*> sick;
        for (int tick = 0; tick < 1400; ++tick) {
            isle.battle.tick();
            for (GameUnit* man : isle.battle.manArray()) {
                if (man->isHaveCast("Vomiting")) sick.insert(man);
            }
        }
        EXPECT_EQ(sick.size(), areFlyersFirst ? 0U : 2U);
    }
}

}  // namespace
}  // namespace ravel
