// Checks that the magic cards do what their texts promise.
#include "battle/BattleKinds.h"
#include "battle/FieldTouches.h"
#include "battle/commands/GoreThrows.h"
#include "battle/commands/HeroStrikes.h"
#include "battle/commands/PhoneShow.h"
#include "battle/hud/MagicManager.h"
#include "battle/hud/TimeController.h"
#include "model/cards/CardDefinitions.h"
#include "services/constants/BattleRules.h"
#include "services/events/BattleEvents.h"
#include "skills/Skills.h"
#include "support/TestBattle.h"
#include "ui/BtnNew.h"
#include "ui/SmallHelpManager.h"
#include "ui/Toasty.h"

namespace ravel {
namespace {

constexpr int BIRD = 52, MINOTAUR_BOSS = 12;
constexpr Vec2 PLACE{500, 400};

// Reads the same numbers from the card data that the game uses, so the expectations follow when
// the data is rebalanced.
Record numbersOf(const TestBattle& test, const std::string& card, int level = 1) {
    return test.game.cardDefinitions.magic(card).numbers(level);
}

// Looks up the card's effect by name and runs it directly at the place, without going through the
// menu. The result of find is dereferenced unchecked, so the name must be registered. Passing the
// numbers separately lets a test override some of them.
void castCard(TestBattle& test, const std::string& card, const Record& numbers, Vec2 place) {
    (*test.game.shared<BattleKinds>().magic.find(card))(test.battle, numbers, place);
}

// The test framework builds a new fixture for each test, so no battle is carried over. `battle`
// refers into `test` and therefore has to be declared after it.
struct MagicCards : testing::Test {
    TestBattle test{straightRoad(), skills::registerAll};
    GameEngine& battle = test.battle;

    void cast(const std::string& card, int level = 1, Vec2 place = PLACE) {
        castCard(test, card, numbersOf(test, card, level), place);
    }
    // Finds living units on the player's side. The pointers are good only while those units exist,
    // so the tests call this again after time has passed instead of keeping the list.
    std::vector<GameUnit*> findHelpers() const {
        std::vector<GameUnit*> found;
        for (GameUnit* man : battle.manArray()) {
            if (man->team == TEAM_PLAYER && !man->isDead) found.push_back(man);
        }
        return found;
    }
};

TEST_F(MagicCards, DoTheDamageOfTheirDataAndSomeSpareFlyers) {
    struct Case {
        const char* card;
        int level;
        double least, most;  // damage to an orc on the spot, in multiples of `count` * `damage`
        bool reachesFlying;
        const char* effect = "";
    };
    // Equal bounds demand an exact amount: Tornado must do 90 times its damage. RabitFall may fall
    // short, down to 0.7 of the full sum.
    for (const Case& expected :
         std::initializer_list<Case>{{"ArrowFall", 2, 1, 1, true},
                                     {"LightFall", 1, 1, 1, true, "StunElectric"},
                                     {"MassLight", 1, 1, 1, true, "StunElectric"},
                                     {"MassPoison", 1, 1, 1, true, "Poison"},
                                     {"RabitFall", 1, 0.7, 1, false},
                                     {"CreateKnight", 1, 1, 1, false, "StunElectric"},
                                     {"Tornado", 1, 90, 90, true},
                                     {"Ufo", 1, 1, 1, true, "StunElectric"}}) {
        SCOPED_TRACE(expected.card);
        GameUnit& orc = test.dummy(PLACE);
        // Magic armour would reduce the loss and break the comparison with the card's data.
        orc.magicArmor.setBase(0);
        bool hasEffect = false;
        cast(expected.card, expected.level);
        for (GameUnit* helper : findHelpers())  // so that only the card itself does damage
            helper->unitAiManager.setBase(std::make_shared<AIManager>(StateList{}));
        for (int tick = 0; tick < 500; ++tick) {
            // The effect is looked for before each frame, since it may have worn off when the 500
            // ticks are over.
            if (orc.isHaveCast(expected.effect)) hasEffect = true;
            test.game.frame();
        }
        const Record numbers = numbersOf(test, expected.card, expected.level);
        const double ofAllBlows = numbers.get("count", 1.0) * numbers.get<double>("damage");
        const double eachSecond = numbers.get("perDamage", 0.0);
        // The time is in ticks, 30 to a second. With perDamage 10 and time 90, for example, the
        // lasting part adds 10 * 90 / 30 = 30.
        const double ofAllSeconds = eachSecond * numbers.get("time", 0.0) / 30;
        const double lostHp = DUMMY_HP - orc.hp;
        EXPECT_GE(lostHp, expected.least * ofAllBlows + ofAllSeconds);
        // One more second of lasting damage is tolerated, since the first or last pulse may fall
        // on the edge of the time.
        EXPECT_LE(lostHp, expected.most * ofAllBlows + ofAllSeconds + eachSecond);
        // An effect has to appear exactly when the row names one, so an unexpected stun fails as
        // well.
        EXPECT_EQ(hasEffect, *expected.effect != 0);
        // The orc and the called helpers must go before the second half, which tries the same card
        // on a flyer alone.
        test.clearField();

        GameUnit& bird = test.dummy(PLACE, TEAM_ENEMY, BIRD);
        // A flyer's body is drawn away from its position. Subtracting that offset puts the body
        // itself on the spot where the card strikes.
        bird.setPosition(PLACE - bird.data.hartPoint);
        cast(expected.card, expected.level);
        test.game.run(500);
        EXPECT_EQ(bird.hp < DUMMY_HP, expected.reachesFlying);
        test.clearField();
    }
}

TEST_F(MagicCards, CallHelpersWhoStayForALimitedTime) {
    const auto timeOf = [this](const char* card) { return numbersOf(test, card).get<int>("time"); };
    cast("CreateKnight", 2);
    ASSERT_EQ(findHelpers().size(), 1);
    EXPECT_EQ(findHelpers()[0]->data.type, 104);
    // One tick before his time is up he must still be there; 30 ticks later he must be gone.
    test.game.run(timeOf("CreateKnight") - 1);
    EXPECT_EQ(findHelpers().size(), 1);
    test.game.run(30);
    EXPECT_TRUE(findHelpers().empty());

    cast("CreatePanda", 3);
    const int pandas = numbersOf(test, "CreatePanda", 3).get<int>("count");
    ASSERT_EQ(findHelpers().size(), pandas);
    EXPECT_EQ(findHelpers()[0]->data.type, 37);
    // One panda dies early to show that he is not replaced and that the others still leave on
    // time.
    findHelpers()[0]->death();
    // The check is made 5 ticks before the end, and the following 20 ticks carry the battle past
    // it.
    test.game.run(timeOf("CreatePanda") - 5);
    EXPECT_EQ(findHelpers().size(), pandas - 1);
    test.game.run(20);
    EXPECT_TRUE(findHelpers().empty());
}

TEST(RabitHat, IsAsQuickOnScreensOfEveryShape) {
    // Plays the card in a battle of its own on the given screen. Returns the ticks until the first
    // rabbit figure appears, together with its position, so one comparison covers both.
    const auto timeAndPlaceOfFirstRabbit = [](const ScreenGeometry& screen, Vec2 place) {
        TestBattle test(straightRoad(), skills::registerAll);
        // The screen gets its shape before the card is played, so the whole show runs on it.
        test.game.resize(screen);
        castCard(test, "RabitHat", numbersOf(test, "RabitHat"), place);
        std::optional<Vec2> placeOfRabbit;
        const int time = test.runUntil([&] {
            for (const Ref<Node>& node : test.battle.mcUnitsContainer->children()) {
                const auto* figure = dynamic_cast<const BoneSprite*>(node.get());
                // The rabbit is recognised by the skin of its figure, because the container also
                // holds the figures of other units.
                if (figure && figure->definition().skin == "Rabit")
                    placeOfRabbit = node->position();
            }
            return placeOfRabbit.has_value();
        });
        return std::pair(time, placeOfRabbit);
    };
    for (const Vec2 place : {Vec2{300, 400}, Vec2{700, 400}}) {
        const auto onTablet = timeAndPlaceOfFirstRabbit(ScreenGeometry::of(1024, 768), place);
        const auto onPhone = timeAndPlaceOfFirstRabbit(ScreenGeometry::of(1600, 720), place);
        // The lower bound also rules out -1. Otherwise two runs without a rabbit would count as
        // equal.
        EXPECT_GT(onTablet.first, 100);
        EXPECT_EQ(onPhone, onTablet);
    }
}

TEST_F(MagicCards, SendBackAsManyWalkersAsTheirDataSays) {
    std::vector<const GameUnit*> orcs;
    const Record numbers = numbersOf(test, "TpBack");
    const int count = numbers.get<int>("count"), pointsBack = numbers.get<int>("time");
    // One walker more than the card can take, all on the same point, so that the limit decides who
    // stays behind.
    for (int i = 0; i <= count; ++i) orcs.push_back(&test.walker(ORC, 50));
    const GameUnit& onNoRoad = test.dummy(PLACE);
    cast("TpBack", 1, test.battle.way.getWay(1).point(50));
    // With a count of 3, for example, orcs 0 to 2 go back by `time` points and orc 3 stays on
    // point 50. Here `time` is a number of road points, not of ticks.
    for (int i = 0; i <= count; ++i) {
        const bool isSentBack = i < count;
        EXPECT_EQ(orcs[i]->currentPoint, isSentBack ? 50 - pointsBack : 50);
    }
    // A unit that follows no road has no point to return to and keeps its place.
    EXPECT_EQ(onNoRoad.position(), PLACE);
}

TEST_F(MagicCards, ThrowTheForemostOffTheFieldAndLeaveTheScreenAsItWas) {
    // The stage is recorded before anything is played and compared at the end, so a leftover layer
    // of the show would be noticed.
    const auto before = test.game.stage.children();
    const GameUnit& boss = test.walker(MINOTAUR_BOSS, 90);
    std::vector<const GameUnit*> orcs;
    // The boss on point 90 is ahead of them all, and the orcs are listed from the foremost to the
    // last.
    for (const int point : {80, 70, 60, 50, 40}) orcs.push_back(&test.walker(ORC, point));
    int deaths = 0;
    test.game.observer.addEventListener(test.game.scope, MONSTER_DIE,
                                        [&](const GameUnit&) { ++deaths; });
    const int money = battle.money();
    const auto countDead = [&] { return std::ranges::count_if(orcs, &GameUnit::isDead); };

    // The field is shaken for two enemies and then for three. Each time the boss is one of them,
    // and stays.
    castCard(test, "KillAll", numbersOf(test, "KillAll").with("count", 5), PLACE);
    EXPECT_EQ(test.runUntil([&] { return countDead() > 0; }), 20);
    // The first shake picks the boss and the orc on 80, so one dies. The second picks the boss and
    // the orcs on 70 and 60, which makes three.
    EXPECT_EQ(countDead(), 1);
    test.game.run(40);
    EXPECT_EQ(countDead(), 3);
    // The border runs between the orcs on 60 and 50, so the choice goes by progress along the
    // road.
    EXPECT_TRUE(orcs[2]->isDead && !orcs[3]->isDead && !boss.isDead);
    EXPECT_EQ(battle.money() - money, 3 * orcs[0]->coinsCount);
    // Thrown enemies pay their coins but are not reported as MONSTER_DIE.
    EXPECT_EQ(deaths, 0);
    test.game.run(80);
    EXPECT_EQ(test.game.stage.children(), before);
}

TEST_F(MagicCards, HaveUnusedShowsThatLeaveTheScreenAsItWas) {
    const auto onScreen = [&] {
        return std::pair(test.game.stage.children(), battle.mcMenuContainer->children());
    };
    const auto before = onScreen();
    const int money = battle.money();
    const GameUnit& orc = test.dummy(PLACE);
    // The hand is given a second dummy on the same spot, so that the first one shows whether
    // neighbours are harmed.
    graveHand(test.dummy(PLACE));
    test.game.run(60);
    EXPECT_FALSE(orc.isDead);
    {
        // The token is held in this inner block so that it is released before the next show
        // begins. The units die at once, not when the pits close.
        const Token pits = pushUnitsDown(battle, *battle.mcMenuContainer, TEAM_ENEMY, true);
        EXPECT_TRUE(orc.isDead);
        test.game.run(5);
    }
    bool isOver = false;
    playTennis(battle, [&] { isOver = true; });
    showToasty(test.game);
    // The screen must differ while the shows run, or the final comparison would prove nothing.
    EXPECT_NE(onScreen(), before);
    EXPECT_GT(test.runUntil([&] { return isOver; }), 200);
    EXPECT_EQ(onScreen(), before);
    // The orc's death in the pit paid nothing.
    EXPECT_EQ(battle.money(), money);
}

TEST_F(MagicCards, MakeThrownBodiesChangeTheirPose) {
    bangManParts2(test.dummy(PLACE));
    // A set keeps each frame number once: frames 0, 0, 1, 1 would count as two poses. Looking at
    // every tick ensures that a short pose isn't missed.
    std::set<int> poses;
    for (int tick = 0; tick < 9; ++tick) {
        test.game.run(1);
        for (const Ref<Node>& node : battle.mcEffectsContainer->children()) {
            if (const auto* body = dynamic_cast<const BoneSprite*>(node.get()))
                poses.insert(body->frame());
        }
    }
    EXPECT_EQ(poses.size(), 2);
}

TEST_F(MagicCards, LetThePlayersTapsHitEnemiesForAWhile) {
    const GameUnit& orc = test.dummy(PLACE);
    // The orc's point is converted from the field's coordinates to those of the content at each
    // tap, because taps are given in the latter.
    const auto tap = [&] { test.game.tap(battle.subBackModel->localToContent(orc.hartPoint())); };
    castCard(test, "TapOrcGame", numbersOf(test, "TapOrcGame").with("time", 300).with("damage", 25),
             PLACE);
    test.game.run(60);
    // After 60 ticks the game has not begun yet, so this tap does no damage.
    tap();
    EXPECT_EQ(orc.hp, DUMMY_HP);
    test.game.run(40);
    tap();
    tap();
    // Two taps of 25 each; the early one did not count.
    EXPECT_EQ(DUMMY_HP - orc.hp, 50);
    EXPECT_TRUE(orc.isHaveCast("Stun"));
    // The pause button is missing from the stage during the tap game, so its return marks the end.
    const auto canPause = [&] { return test.game.stage.find("timeContriller/Pause") != nullptr; };
    EXPECT_FALSE(canPause());
    EXPECT_GE(test.runUntil(canPause, 310), 0) << "before the boards have left";
    test.game.run(8);
    const Rect buttons = battle.timeController().getButtonsArea();
    // An overlap of 0 means that the board with the time no longer covers the buttons.
    EXPECT_EQ(hiddenArea(buttons, {test.game.stage.find("time")->contentBounds()}), 0);
    int touchesOfField = 0;
    battle.touches().zoom.relay.connect([&touchesOfField](const Touch&) { ++touchesOfField; });
    // Someone tapping fast does not stop at once. Taps 5 ticks apart are still swallowed after the
    // end, and one that follows a gap of 10 ticks reaches the field again.
    for (int furtherTap = 0; furtherTap < 3; ++furtherTap) {
        tap();
        test.game.run(5);
    }
    EXPECT_EQ(touchesOfField, 0) << "these taps were still meant for the game";
    test.game.run(5);
    tap();
    EXPECT_GT(touchesOfField, 0);
    // The late taps did not hurt the orc either.
    EXPECT_EQ(DUMMY_HP - orc.hp, 50);
}

TEST_F(MagicCards, SellNothingToAPlayerWhoGoesOnTappingAfterTheTapGame) {
    int bought = 0;
    // The button lies exactly where the player will be tapping, so a tap that gets through would
    // buy something.
    battle.mcMenuContainer->addAt<BtnNew>(PLACE, test.game, gemPrice(10), [&] { ++bought; });
    test.game.run(60);
    cast("TapOrcGame");
    const auto isOver = [&] { return test.game.stage.find("timeContriller/Pause") != nullptr; };
    test.game.run(30);
    const auto tapAndWait = [&] {
        test.game.tap(PLACE);
        test.game.run(5);
    };
    // Tapping goes on across the end of the game, without a gap in which the protection could
    // lapse.
    waitFor(test.game, "the game's end", [&] {
        tapAndWait();
        return isOver();
    });
    // Nine taps span 45 ticks, far longer than the pause that lets taps through. The protection
    // therefore lasts as long as the tapping does, not for a fixed time.
    for (int tap = 0; tap < 9; ++tap) tapAndWait();
    EXPECT_EQ(bought, 0);
    test.game.run(20);
    test.game.tap(PLACE);
    EXPECT_EQ(bought, 1) << "after a pause";
}

TEST_F(MagicCards, DoNotCatchTheTapsThatASceneNeedsDuringTheTapGame) {
    int taps = 0;
    battle.mcMenuContainer->add<TouchArea>()->onTap([&taps] { ++taps; });
    cast("TapOrcGame");
    // The token keeps the battle paused until the test ends. During that pause the tap must reach
    // the scene's own touch area although the tap game has been started.
    const Token pause = battle.pauseGame();
    test.game.run(100);
    test.game.tap(PLACE);
    EXPECT_EQ(taps, 1);
}

TEST_F(MagicCards, ShareAirRaidsWithHeroesAndReportWhereEachBombLands) {
    std::vector<Vec2> blasts;
    const auto land = [&](Vec2 place) { blasts.push_back(place); };
    sendPlane(battle, {.point = PLACE, .landed = land});
    // The plane's bomb needs 61 ticks and lands exactly on the point.
    EXPECT_EQ(test.runUntil([&] { return !blasts.empty(); }), 61);
    EXPECT_EQ(blasts[0], PLACE);

    blasts.clear();
    test.dummy(PLACE);
    sendBees(battle, {.point = PLACE, .count = 40, .landed = land});
    // No bee has landed after 57 ticks. After 150 more, over 30 of the 40 have, scattered within
    // 75 of the target.
    test.game.run(57);
    EXPECT_TRUE(blasts.empty());
    test.game.run(150);
    EXPECT_GT(blasts.size(), 30);
    for (const Vec2 blast : blasts) EXPECT_LT((blast - PLACE).length(), 75);
}

}  // namespace
}  // namespace ravel
