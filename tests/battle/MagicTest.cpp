/*
 * Plays magic cards by tap and drag and checks when and where they are cast, how they reload and
 * what a refill costs. The real effects are replaced by handlers that note the place of each cast
 * in a list shared through the game, so a test sees a cast as a new entry there. Cards react only
 * once a wave has started and they have been turned, hence most tests begin with startWave(). Of
 * the two cards, the knight must be dragged onto the field, while the poison is cast by a tap.
 */
#include "battle/BattleKinds.h"
#include "battle/FieldTouches.h"
#include "battle/Waves.h"
#include "battle/hud/MagicManager.h"
#include "model/cards/CardDefinitions.h"
#include "services/events/BattleEvents.h"
#include "services/events/CardEvents.h"
#include "services/state/GameData.h"
#include "support/TestBattle.h"
#include "ui/SmallHelpManager.h"

namespace ravel {
namespace {

using Phase = Touch::Phase;

/// The places where cards were cast. The test's cards do nothing but add to them.
struct Casts {
    std::vector<Vec2> places;
};

// Passed to TestBattle, which applies it to its game. The handlers keep a reference to that game,
// so they must not outlive it.
void recordCasts(Game& game) {
    for (const char* card : {"CreateKnight", "MassPoison"}) {
        game.shared<BattleKinds>().magic.add(card, [&game](GameEngine&, const Record&, Vec2 place) {
            game.shared<Casts>().places.push_back(place);
        });
    }
}

BattleSetup withMagic() {
    BattleSetup setup = straightRoad();
    setup.magicCards = {{"CreateKnight", CardKind::Magic}, {"MassPoison", CardKind::Magic}};
    // The field is free but for a block in its middle, which is too large to leave in five steps.
    setup.field.grid.assign(39, std::string(69, '.'));
    // Blocks rows 10 to 29 and columns 20 to 44. From the middle, the nearest free cell is about
    // ten steps away, so a cast there cannot be shifted to free ground.
    for (int row = 10; row < 30; ++row) setup.field.grid[row].replace(20, 25, 25, '#');
    return setup;
}

struct Magic : testing::Test, TestBattle {
    explicit Magic(BattleSetup setup = withMagic())
        : TestBattle(std::move(setup), recordCasts), casts(game.shared<Casts>().places) {}

    // The 40 steps give the cards time to turn; a tap or drag right after this is accepted.
    void startWave() {
        battle.waves().startNextWave();
        game.run(40);
    }
    void dragKnight(Vec2 to, Phase end = Phase::Ended) {
        game.drag(knight.model->localToContent({}), to, end);
    }
    void setGems(int count) { game.observer.dispatchEvent(ADD_GEM, count - game.data.gems()); }
    // Tries a cast again and again, since one made during a reload has no effect, until the count
    // is zero. The wait afterwards outlasts a normal reload, so a card that still reloads then is
    // used up for good.
    void useUp() {
        waitFor(game, "its last use", [this] {
            knight.cast(FREE);
            return knight.count() == 0;
        });
        game.run(data.coolDown + 10);
    }

    static constexpr Vec2 FREE{150, 150}, BLOCKED = SCREEN_CENTRE;

    std::vector<Vec2>& casts;
    const MagicDefinition& data = game.cardDefinitions.magic("CreateKnight");
    // The icons come in the order of magicCards in withMagic(): knight first, poison second.
    MagicIcon& knight = *battle.magic().icons()[0];
    MagicIcon& poison = *battle.magic().icons()[1];
};

TEST_F(Magic, IsCastOnlyAfterAWaveHasComeAndWhereAUnitCanStand) {
    dragKnight(FREE);
    EXPECT_TRUE(casts.empty());
    startWave();
    // These four drags each end in a way that must cost nothing: on blocked ground, cancelled,
    // back on the card and outside the screen.
    dragKnight(BLOCKED);
    dragKnight(FREE, Phase::Cancelled);
    const Vec2 backOntoTheCard = knight.model->localToContent({10, 10});
    const Vec2 besideTheScreen{game.screen.left() - 30, 300};
    dragKnight(backOntoTheCard);
    dragKnight(besideTheScreen);
    EXPECT_TRUE(casts.empty());
    EXPECT_EQ(knight.count(), data.maxCount);

    std::string usedCards;
    game.observer.addEventListener(game.scope, MAGIC_ICON_USE,
                                   [&](const MagicUse& use) { usedCards += use.name; });
    dragKnight(FREE);
    ASSERT_EQ(casts.size(), 1);
    // The handler gets field coordinates, so the drop is converted from the screen; up to 15 units
    // of difference are accepted.
    EXPECT_LT((casts[0] - battle.subBackModel->contentToLocal(FREE)).length(), 15);
    EXPECT_EQ(usedCards, "CreateKnight");
    EXPECT_EQ(knight.count(), data.maxCount - 1);
}

TEST_F(Magic, ReloadsInBattleTimeAndLetsTouchesThroughMeanwhile) {
    startWave();
    game.tap(poison.model->localToContent({}));
    ASSERT_EQ(casts.size(), 1);
    {
        // The inner block limits the pause: the token is released at its end.
        const Token pause = battle.pauseGame();
        game.run(60);
        EXPECT_TRUE(poison.isReloading());
    }
    int tapsOnTheField = 0;
    // While the card reloads, a tap on it must reach the field below, where this counts it.
    battle.touches().pressed.connect(battle.scope, [&tapsOnTheField] { ++tapsOnTheField; });
    game.tap(poison.model->localToContent({}));
    EXPECT_EQ(tapsOnTheField, 1);
    // The exact number shows that the 60 paused steps did not count; otherwise the reload would
    // end 60 steps sooner.
    EXPECT_EQ(runUntil([&] { return !poison.isReloading(); }),
              game.cardDefinitions.magic("MassPoison").coolDown - 1);
    game.tap(poison.model->localToContent({}));
    EXPECT_EQ(casts.size(), 2);
}

TEST_F(Magic, IsNotCastByTapsThatBeganBeforeTheCardWasTurned) {
    const auto tapRepeatedly = [this](int count) {
        for (int tap = 0; tap < count; ++tap) {
            game.tap(poison.model->localToContent({}));
            game.run(6);
        }
    };
    tapRepeatedly(3);
    battle.waves().startNextWave();
    // Eight taps, 6 steps apart, last 48 steps, longer than the 40 after which a single tap works
    // elsewhere. The unbroken series itself holds the cast back until Taps::REST steps pass
    // without a tap.
    tapRepeatedly(8);
    EXPECT_TRUE(casts.empty());
    game.run(Taps::REST);
    tapRepeatedly(1);
    EXPECT_EQ(casts.size(), 1);
}

TEST_F(Magic, ExplainsAfterATapThatItMustBeDragged) {
    startWave();
    game.tap(knight.model->localToContent({}));
    EXPECT_TRUE(battle.smallHelps().isHelpShowed());
    EXPECT_EQ(knight.count(), data.maxCount);
    game.run(20);
    // The drag that follows the advice also closes the help.
    dragKnight(FREE);
    EXPECT_FALSE(battle.smallHelps().isHelpShowed());
}

TEST_F(Magic, IsRefilledTwiceForGemsAndThenUsedUp) {
    startWave();
    setGems(100);
    // The first refill costs half of gemsCount, the second the full amount.
    for (const int price : {data.gemsCount / 2, data.gemsCount}) {
        useUp();
        const int gemsBefore = game.data.gems();
        game.tap(knight.model->localToContent({}));
        EXPECT_TRUE(battle.isPause());
        game.run(40);
        ASSERT_TRUE(tapOn("pay"));
        EXPECT_EQ(gemsBefore - game.data.gems(), price);
        EXPECT_EQ(knight.count(), data.maxCount);
        game.run(40);
        EXPECT_FALSE(battle.isPause());
    }
    // After two refills no third is offered: the card keeps reloading though its normal time is
    // over.
    useUp();
    EXPECT_TRUE(knight.isReloading());
}

TEST_F(Magic, IsUsedUpAtOnceIfThePlayerCannotPayForARefill) {
    startWave();
    // Payment is judged when the last use is spent. The 100 gems that arrive afterwards no longer
    // bring the card back.
    setGems(1);
    useUp();
    setGems(100);
    game.run(100);
    EXPECT_TRUE(knight.isReloading());
}

TEST(MagicRules, MayForbidAllCards) {
    BattleSetup setup = withMagic();
    setup.rules.notUseMagics = true;
    TestBattle test(std::move(setup), recordCasts);
    test.battle.waves().startNextWave();
    test.game.run(40);
    // The result is ignored on purpose, as the card need not be on the stage at all; what counts
    // is that nothing was cast.
    test.tapOn("MassPoison");
    EXPECT_TRUE(test.game.shared<Casts>().places.empty());
}

}  // namespace
}  // namespace ravel
