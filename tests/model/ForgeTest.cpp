/*
 * Checks the forge, which takes two equal cards and returns one of the next level after a wait.
 * The tests start it, move the calendar or set the node's time, and then ask for its state, prices
 * and pauses. The forge works on the same card manager and game clock as the rest of the game, so
 * the tests also look at what is left in the collection.
 */
#include "model/Costs.h"
#include "model/cards/CardDefinitions.h"
#include "model/cards/CardManager.h"
#include "model/heroes/Equipment.h"
#include "model/map/Forge.h"
#include "model/map/LevelsManager.h"
#include "services/state/GameData.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

struct ForgeTest : testing::Test {
    ForgeTest() {
        for (int copy = 0; copy < 3; ++copy) game.cards.addNewCard(KNIGHT);
    }
    auto knights(int level) {
        return std::ranges::count(game.cards.getMyCards(),
                                  Card{"Knight", CardKind::Defender, level});
    }
    // A card made from a name alone is a defender of level 1; knights(1) counts these.
    const Card KNIGHT{"Knight"};
    TestGame game;
    // Must be declared after `game`: members are initialised in the order of their declaration,
    // and this reference points into the game's levels.
    NodeRecord& forge = *game.levels.addLevel("forge1");
};

TEST_F(ForgeTest, MakesOneBetterCardOfTwoEqualOnes) {
    const int progress = game.cards.getCardProgress();
    // Two different cards are refused, and the three knights stay for the next call.
    startForging(game, forge, KNIGHT, {"Ninja"});
    EXPECT_EQ(stateOf(game, forge), ForgeState::Idle);
    startForging(game, forge, KNIGHT, KNIGHT);
    EXPECT_EQ(knights(1), 1);
    EXPECT_EQ(game.cards.getCardProgress(), progress) << "the card in the forge is the player's";
    EXPECT_FALSE(collectCard(game, forge));

    game.calendar.advance(game.cardDefinitions.getGradeTime(KNIGHT));
    EXPECT_EQ(stateOf(game, forge), ForgeState::Ready);
    EXPECT_EQ(collectCard(game, forge), (Card{"Knight", CardKind::Defender, 2}));
    EXPECT_FALSE(collectCard(game, forge));
    EXPECT_EQ(knights(2), 1);
    startForging(game, forge, KNIGHT, KNIGHT);
    EXPECT_EQ(knights(1), 1) << "one alone can't be forged";
}

TEST_F(ForgeTest, KnowsWhenItTakesThePlayersLastTowersOfAKind) {
    EXPECT_FALSE(isLastPair(game, KNIGHT));
    // Two knights remain, and the forge would take both. With three, one would be left over.
    game.cards.removeThisCard(KNIGHT);
    EXPECT_TRUE(isLastPair(game, KNIGHT));
    game.cards.addNewCard({"Knight", CardKind::Defender, 2});
    EXPECT_FALSE(isLastPair(game, KNIGHT)) << "a better one is left";
}

TEST_F(ForgeTest, KnowsWhenItTakesCardsThatAreInUse) {
    const Card helmet{"KnightHead", CardKind::Item}, trick{"ArrowFall", CardKind::Magic};
    for (const Card& card : {helmet, trick}) {
        for (int copy = 0; copy < 2; ++copy) game.cards.addNewCard(card);
        EXPECT_FALSE(isPairUsed(game, card)) << card.name;
    }
    // One of the two copies is now in use, so forging the pair would have to take it away. A third
    // copy makes two free ones again.
    putOn(game, "Hero1", helmet);
    addToSlot(game, "slot1", trick);
    for (const Card& card : {helmet, trick}) {
        EXPECT_TRUE(isPairUsed(game, card)) << card.name;
        game.cards.addNewCard(card);
        EXPECT_FALSE(isPairUsed(game, card)) << "there is a third " << card.name;
    }
}

TEST_F(ForgeTest, AsksLessPerHourForALongerWait) {
    startForging(game, forge, KNIGHT, KNIGHT);
    const Seconds now = game.data.getTime();
    Costs costs;
    // Here 10 days cost 1 + 2631 = 2632 gems. An hour costs 34, a day 714 or about 30 an hour, and
    // ten days about 11 an hour. A wait that is already over still costs 1.
    costs.waitPrice = {1, 2631, 10 * DAY};
    for (const auto& [wait, gems] : {std::pair(60, 2),
                                     {3600, 34},
                                     {12 * 3600, 376},
                                     {86400, 714},
                                     {7 * 86400, 2561},
                                     {864000, 2632},
                                     {20'000 * DAY, 117'710'612},
                                     {-5, 1}}) {
        EXPECT_EQ(getCrystalsByTime(costs, wait), gems) << wait;
        // `time` is the moment at which the card is ready, so this sets the remaining wait
        // directly.
        forge.time = now + wait;
        EXPECT_EQ(skipPrice(game, forge), getCrystalsByTime(game.costs, wait)) << wait;
    }
    // Tests both sides of the limits: exactly one day still counts once, a second more counts
    // twice, and exactly three days count four times.
    for (const auto& [wait, times] :
         {std::pair(86400, 1), {86401, 2}, {3 * 86400 - 1, 2}, {3 * 86400, 4}}) {
        forge.time = now + wait;
        EXPECT_EQ(minutesByFilm(game, forge), game.costs.ADS_SKIP_TIME * times) << wait;
    }
}

TEST_F(ForgeTest, AFilmOrAClockThatIsSetBackNeverLocksIt) {
    startForging(game, forge, KNIGHT, KNIGHT);
    // One film takes off more than a knight's whole forging time, so the card is ready at once.
    shortenByFilm(game, forge, minutesByFilm(game, forge));
    EXPECT_EQ(stateOf(game, forge), ForgeState::Ready);
    EXPECT_EQ(filmPause(game, forge), 1200);
    collectCard(game, forge);

    for (int copy = 0; copy < 2; ++copy) game.cards.addNewCard(KNIGHT);
    startForging(game, forge, KNIGHT, KNIGHT);
    // Measured by the old times, the card and the next film would now be 30 days further away.
    // Both waits are limited to their usual length, so one normal forging time from here is
    // enough.
    game.calendar.advance(-30 * 86400);
    EXPECT_EQ(stateOf(game, forge), ForgeState::Working);
    EXPECT_EQ(filmPause(game, forge), 1200) << "no longer than usual";
    game.calendar.advance(game.cardDefinitions.getGradeTime(KNIGHT));
    EXPECT_EQ(stateOf(game, forge), ForgeState::Ready);
}

}  // namespace
}  // namespace ravel
