/*
 * Plays the life of a tower through the ring of buttons around it: buying, upgrading, selling, and
 * bringing back dead warriors. Most tests tap on the screen as a player would and then compare the
 * coins, the tower's state and the buttons shown. A first tap on a button explains it and a second
 * one in a row buys, so the pauses between taps matter as much as their places. Tests that need a
 * finished tower use setLevel(), which costs no coins, and the sums below rely on that.
 */
#include "battle/FieldTouches.h"
#include "battle/commands/Impacts.h"
#include "battle/towers/TowerMenu.h"
#include "model/map/LevelsManager.h"
#include "support/TestBattle.h"
#include "ui/SmallHelpManager.h"

namespace ravel {
namespace {

BattleSetup withTwoCards(int gameMode = 1) {
    BattleSetup setup = straightRoad();
    setup.towerCards = {{"Knight"}, {"Elf"}};
    setup.gameMode = gameMode;
    return setup;
}

struct Towers : testing::Test, TestBattle {
    Towers() : TestBattle(withTwoCards()) {}

    void tapTower() {
        // The wait before the tap keeps it from being taken for a quick repeat of an earlier one.
        // The wait after it lets the ring finish opening or closing.
        game.run(15);
        game.tap(tower.tapBox().centre());
        game.run(20);
    }
    // The second tap is left out if the first one fails, and the message then names the button.
    void tapTwice(std::string_view name) { ASSERT_TRUE(tapOn(name) && tapOn(name)) << name; }
    bool isShown(std::string_view name) { return game.stage.find(name) != nullptr; }
    void winLevel(const std::string& node) { game.levels.addLevel(node)->progress = 1; }
    GameUnit& warrior() { return *tower.warriors()[0]; }

    Tower& tower = *battle.towerArray()[0];
    TowerCard knights{game.cardDefinitions, {"Knight"}};
    // Refers into the line of the card above, so it must be declared after it. prices[0] is the
    // price of level 1.
    const std::vector<int>& prices = knights.line->costArray;
};

TEST_F(Towers, OnlyTwoTapsInARowOnOneIconBuy) {
    tapTower();
    // No icon comes twice in a row, so none of these taps buys. The last one leaves "Knight"
    // chosen.
    for (const char* icon : {"Knight", "Elf", "Knight"}) tapOn(icon);
    EXPECT_TRUE(tower.isStartTower());
    EXPECT_TRUE(battle.smallHelps().isHelpShowed());
    // "Knight" is already chosen, so this tap buys the tower. The next one comes too soon and must
    // not buy a second level, so just prices[0] is gone.
    tapOn("Knight");
    tapOn("Knight");
    EXPECT_EQ(battle.money(), START_MONEY - prices[0]);
    game.run(15);
    EXPECT_FALSE(tower.menu().isMenuShowed() || isShown("help"));
}

TEST_F(Towers, ATapOnTheTowerClosesItsRingOnlyOnceThePlayerCouldSeeIt) {
    // The first tap opens the ring. The second follows after 6 frames and is ignored. The third
    // comes 18 frames after the opening and closes it, and the fourth opens it again.
    const struct {
        int framesBefore;
        bool isOpenAfterwards;
    } taps[] = {{15, true}, {6, true}, {12, false}, {12, true}};
    for (const auto& [framesBefore, isOpenAfterwards] : taps) {
        game.run(framesBefore);
        game.tap(tower.tapBox().centre());
        EXPECT_EQ(tower.menu().isOpen(), isOpenAfterwards);
    }
}

TEST_F(Towers, FurtherTapsAfterAPurchaseReachNothingBeneathTheRing) {
    tapTower();
    // Noted while the ring is open, because the taps go on at this place after the icon has gone.
    const Vec2 icon = game.stage.find("Knight")->localToContent({});
    int tapsOnTheField = 0;
    battle.touches().pressed.connect(battle.scope, [&tapsOnTheField] { ++tapsOnTheField; });
    // The first two taps buy the tower. The other four hit the place where the ring was and must
    // neither open it again nor reach the field.
    for (int tap = 0; tap < 6; ++tap) {
        game.tap(icon);
        game.run(6);
    }
    EXPECT_FALSE(tower.isStartTower() || tower.menu().isMenuShowed());
    EXPECT_EQ(tapsOnTheField, 0);
}

TEST(TowerMenu, IgnoresRepeatedTapsOnAButtonThatAppearsUnderTheFinger) {
    // At the lower edge "sell" appears under the finger, at the left edge the shortcut to a higher
    // level.
    for (const Vec2 spot : {Vec2{512, 740}, Vec2{90, 400}}) {
        BattleSetup setup = withTwoCards();
        setup.field.spots = {spot};
        TestBattle test(setup);
        // These two victories unlock selling and the shortcut, the buttons that could appear under
        // the finger.
        for (const char* node : {"level2", "level5"}) test.game.levels.addLevel(node)->progress = 1;
        Tower& tower = *test.battle.towerArray()[0];
        tower.setLevel({test.game.cardDefinitions, {.name = "Knight", .level = 3}}, 1);
        test.battle.setMoney(1000);
        test.game.run(15);
        // Twenty taps, 6 frames apart, are too fast to be meant one by one. If one of them sold
        // the tower or bought a level, the coins would change.
        for (int tap = 0; tap < 20; ++tap) {
            test.game.tap(tower.tapBox().centre());
            test.game.run(6);
        }
        EXPECT_TRUE(tower.menu().isMenuShowed());
        EXPECT_EQ(test.battle.money(), 1000) << spot.x << ", " << spot.y;
    }
}

TEST_F(Towers, TheRingStaysAroundItsTowerWhenTheFieldMoves) {
    tapTower();
    const auto iconFromTower = [this] {
        return game.stage.find("Knight")->localToContent({}) - tower.mcTower->localToContent({});
    };
    const Vec2 before = iconFromTower();
    // Moves the field without any touch. The ring has one tick to follow, and its distance from
    // the tower on the screen must stay the same.
    battle.subBackModel->setPosition(battle.subBackModel->position() + Vec2{60, 0});
    game.run(1);
    EXPECT_LT((iconFromTower() - before).length(), 1);
}

TEST_F(Towers, TheSecondTapChecksTheCoinsAndALockedLevelIsNotForSale) {
    tapTower();
    tapOn("Knight");
    // The coins drop to one below the price between the two taps, so a check made at the first tap
    // alone would sell the tower too cheaply.
    battle.setMoney(prices[0] - 1);
    tapOn("Knight");
    EXPECT_TRUE(tower.isStartTower());

    // At the highest level of this card the next one is locked. Even with plenty of coins two taps
    // buy nothing and only show the explanation.
    tower.setLevel(knights, knights.maxLevel);
    battle.setMoney(9000);
    tapTower();
    tapTwice("Knight");
    EXPECT_EQ(battle.money(), 9000);
    EXPECT_TRUE(battle.smallHelps().isHelpShowed());
}

TEST_F(Towers, WonLevelsUnlockSellingAndAShortcutToTheHighestAffordableLevel) {
    tower.setLevel({game.cardDefinitions, {.name = "Knight", .level = 3}}, 1);
    // Exactly enough to go from level 1 to level 3, so a missing shortcut can't be due to a lack
    // of coins.
    battle.setMoney(prices[1] + prices[2]);
    tapTower();
    EXPECT_FALSE(isShown("sell") || isShown("shortcut"));
    tower.menu().hideMenu();

    winLevel("level2");
    winLevel("level5");
    tapTower();
    EXPECT_TRUE(isShown("sell"));
    const int moneyLeft = 7;
    // The coins now cover levels 2, 3 and 4 with 7 to spare. The shortcut must take all three
    // prices at once and lead straight to level 4.
    battle.addMoney(prices[3] + moneyLeft);
    game.run(20);
    tapTwice("shortcut");
    EXPECT_EQ(warrior().data.type, knights.unitAt(4));
    EXPECT_EQ(battle.money(), moneyLeft);
}

TEST_F(Towers, TheUpgradeMarkerShowsWhileTheRingIsClosedAndTheNextLevelIsAffordable) {
    tower.setLevel(knights, 1);
    // Just the price of level 2, so taking away a single coin later must hide the marker.
    battle.setMoney(prices[1]);
    EXPECT_TRUE(isShown("upgrade marker"));
    tapTower();
    EXPECT_FALSE(isShown("upgrade marker"));
    tapTower();
    EXPECT_TRUE(isShown("upgrade marker")) << "a tap on its own spot closes the ring";
    battle.addMoney(-1);
    game.run(15);
    EXPECT_FALSE(isShown("upgrade marker"));
}

TEST(TowerMarker, ShowsThoughTheRingOfAnotherTowerIsOpen) {
    BattleSetup setup = straightRoad();
    setup.field.spots = {{300, 330}, {400, 330}};
    TestBattle test(std::move(setup));
    const auto& towers = test.battle.towerArray();
    towers[1]->setLevel({test.game.cardDefinitions, {"Knight"}}, 1);
    test.battle.setMoney(9000);
    towers[0]->menu().showMenu();
    test.game.run(20);
    EXPECT_TRUE(towers[1]->mcTower->find("upgrade marker"));
}

TEST_F(Towers, ADeadWarriorReturnsAfterAWaitForCoinsOrByASkill) {
    tower.setLevel(knights, 2);
    const auto isBack = [&] { return !warrior().isDead; };
    warrior().death();
    // The free return takes exactly 360 ticks from the death.
    EXPECT_EQ(runUntil(isBack), 360);

    tapTower();
    warrior().death();
    game.run(20);
    tapTwice("rise");
    EXPECT_TRUE(isBack());
    // The button costs a fifth of what the tower's two levels cost together, rounded down. With
    // prices of 70 and 110 that would be 180 / 5 = 36.
    EXPECT_EQ(battle.money(), START_MONEY - (prices[0] + prices[1]) / 5);

    game.run(100);
    GameUnit& fallen = warrior();
    fallen.death();
    tower.riseMan(fallen);
    const GameUnit* risen = &warrior();
    EXPECT_EQ(risen->position(), fallen.position());
    // The same dead man can't rise twice. The 400 ticks that follow are longer than his usual
    // wait, so they also show that his normal return was cancelled.
    tower.riseMan(fallen);
    game.run(400);
    EXPECT_EQ(&warrior(), risen);
}

TEST_F(Towers, AShooterStandsBesideTheRoadOnHisTowersSide) {
    tower.setLevel(knights, 1);
    EXPECT_EQ(tower.moveToPoint, (Vec2{490, 400}));
    tower.sellTower();
    tower.setLevel({game.cardDefinitions, {"Elf"}}, 1);
    // The shooter's place is 30 points above that of the knights, on the side where the tower
    // stands.
    EXPECT_LT((*tower.moveToPoint - Vec2{490, 370}).length(), 0.01F);
}

TEST(TowerSale, ReturnsThreeQuartersOfThePriceAndNoWarriorComesBack) {
    for (const int mode : {1, 2, 3}) {
        TestBattle test(withTwoCards(mode));
        Tower& tower = *test.battle.towerArray()[0];
        const TowerCard card(test.game.cardDefinitions, {"Knight"});
        tower.setLevel(card, 2);
        tower.warriors()[0]->death();
        tower.sellTower();
        // The tower was set up for free, so the sale adds to the full starting money. The
        // tolerance allows for rounding.
        EXPECT_NEAR(test.battle.money(), START_MONEY + card.getUnitCost(2) * 0.75, 1.5) << mode;
        // Longer than the 360 ticks a dead warrior waits, so he would be back by now if the sale
        // hadn't cancelled his return.
        test.game.run(400);
        EXPECT_TRUE(test.battle.manArray().empty());
    }
}

TEST_F(Towers, TheRingAndItsExplanationFollowTheTowerUntilItLeavesTheScreen) {
    tapTower();
    tapOn("Elf");
    game.run(15);
    for (int notch = 0; notch < 8; ++notch) {
        // Looked up again after each notch, as the bubble may move to avoid the buttons while the
        // zoom changes.
        const Rect bubble = game.stage.find("help")->contentBounds();
        for (const char* button : {"Knight", "Elf"}) {
            const Rect covered = game.stage.find(button)->contentBounds().intersected(bubble);
            EXPECT_TRUE(covered.isEmpty()) << button << " after " << notch;
        }
        game.stage.wheel({{0, 0}, 1});
        game.run(2);
    }
    EXPECT_TRUE(tower.menu().isOpen());
    // Looks at the far corner at the greatest zoom, which takes the tower off the screen. The ring
    // must then close by itself.
    battle.touches().zoom.lookAt({GW, GH}, MAX_SCALE);
    game.run(2);
    EXPECT_FALSE(tower.menu().isOpen());
}

TEST_F(Towers, AnExplanationStaysOnItsSideWhileTheFieldShakes) {
    battle.touches().zoom.lookAt(tower.spot, MAX_SCALE);
    tapTower();
    tapOn("Elf");
    game.run(15);
    const Ref<Node> bubble = game.stage.find("help");
    const float before = bubble->x;
    shaker(battle, {.dy = 30});
    for (int frame = 0; frame < 30; ++frame) {
        game.run(1);
        // The shaking may move the bubble a little, but a jump to the other side of its button
        // would exceed this limit.
        EXPECT_NEAR(bubble->x, before, 60) << frame;
    }
}

TEST_F(Towers, AnExplanationMakesRoomForAButtonThatAppearsInTheRing) {
    tower.setLevel(knights, 1);
    tapTower();
    tapOn("Knight");
    game.run(15);
    // His death adds the "rise" button to the open ring, where the explanation may already be
    // lying.
    warrior().death();
    game.run(20);
    const Rect rise = game.stage.find("rise")->contentBounds();
    const Rect explanation = battle.mcMenuContainer->find("help")->contentBounds();
    // The button is shrunk by 4 on each side first, so touching edges are allowed but real overlap
    // isn't.
    EXPECT_LT(hiddenArea(explanation, {rise.grown(-4)}), 1);
}

TEST_F(Towers, AHelpBubbleOpensTowardsTheMiddleAndStaysOnTheScreen) {
    for (const Vec2 place : {Vec2{100, 100}, {900, 100}, {100, 700}, {520, 380}}) {
        const auto control = game.stage.addAt<TouchArea>(place, 30.F);
        // Removes the bubble of the previous place, so that find() below gets the new one.
        battle.smallHelps().clearIt();
        battle.smallHelps().showHelp(*control, std::make_shared<TouchArea>(240.F));
        game.run(12);
        const Rect bubble = game.stage.find("help")->contentBounds();
        EXPECT_TRUE(game.screen.visible().grown(0.1F).contains(bubble));
        // Both sides are yes or no: the bubble lies to the right of its control exactly when the
        // control is in the left half of the screen.
        EXPECT_EQ(bubble.centre().x > place.x, place.x < GW / 2);
    }
}

}  // namespace
}  // namespace ravel
