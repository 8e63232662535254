/*
 * Checks a ladder of prizes on the map, which the player climbs step by step. A fast ladder gives
 * its prizes at once, while a slow one collects them for a delivery that takes longer with each
 * step. On the fifth step the player picks a prize himself, and until then the ladder neither goes
 * on nor delivers. After that it rests until its day is over and opens again.
 */
#include "model/cards/CardManager.h"
#include "model/map/LevelsManager.h"
#include "model/map/NodeData.h"
#include "model/map/PrizeLadder.h"
#include "services/Debuger.h"
#include "services/state/GameData.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

const CardRecord SWORD = Card{"KnightSword", CardKind::Item};

// The pointers lead into the game of the same fixture and own nothing. Tests read the record to
// see the progress, and the settings for times and counts, so they don't depend on the numbers in
// the data.
struct PrizeLadderTest : testing::Test {
    PrizeLadderTest() {
        record = game.levels.addLevel("kazanova1");
        ladder = &game.levels.getLevelDataFile("kazanova1");
        settings = &ladder->as<node::Ladder>();
    }
    void climb(int steps) {
        for (int step = 0; step < steps; ++step) climbLadder(game, *ladder);
    }
    std::size_t cards() const { return game.cards.getMyCards().size(); }

    TestGame game;
    NodeRecord* record = nullptr;
    const NodeData* ladder = nullptr;
    const node::Ladder* settings = nullptr;
};

TEST_F(PrizeLadderTest, AFastOneGrantsEachPrizeAtOnceAndThenRestsForADay) {
    makeLadderFast(game, *ladder);
    const std::size_t before = cards();
    climb(1);
    EXPECT_EQ(cards(), before + 1);
    climb(4);
    // Stops the test here if no choice was offered, since the picks below need one.
    ASSERT_EQ(record->offer.size(), settings->helpMainPrize.at(5).count)
        << "the last step lets the player pick";
    EXPECT_EQ(game.debuger.getLog().find("KAZANOVA_ADS: count = 5"), std::string::npos)
        << "the ladder is only reported once the player has picked";
    climb(3);
    // The counter stays at 5 although three more steps were tried.
    EXPECT_EQ(record->counter, 5) << "the player can't climb on before he has picked";

    const std::size_t beforePick = cards();
    pickPrize(game, *ladder, SWORD);
    // The second pick must be ignored, as the card count below shows.
    pickPrize(game, *ladder, SWORD);
    EXPECT_EQ(cards(), beforePick + 1);
    game.calendar.advance(settings->dayTime - 1);
    EXPECT_EQ(ladderState(game, *ladder), LadderState::Resting);
    game.calendar.advance(1);
    EXPECT_EQ(ladderState(game, *ladder), LadderState::Open);
    EXPECT_TRUE(record->wonCards.empty());
}

TEST_F(PrizeLadderTest, ADamagedFastOneOpensAgain) {
    makeLadderFast(game, *ladder);
    // The record claims a finished climb, but there are no prizes and no delivery time to go with
    // it.
    record->counter = 5;
    EXPECT_EQ(ladderState(game, *ladder), LadderState::Arrived);
    takeDelivery(game, *ladder);
    game.calendar.advance(settings->dayTime);
    EXPECT_EQ(ladderState(game, *ladder), LadderState::Open);
    climb(1);
    // The count starts again at 1 and doesn't go on to 6.
    EXPECT_EQ(record->counter, 1);
}

TEST_F(PrizeLadderTest, ASlowOneDeliversAllPrizesTogetherAndRestsForTheRestOfTheDay) {
    const std::size_t before = cards();
    climb(3);
    EXPECT_EQ(cards(), before);
    // Each step adds its time to the delivery, so three steps take three times as long.
    EXPECT_EQ(record->time, game.data.getTime() + 3 * settings->addTime);
    EXPECT_EQ(ladderState(game, *ladder), LadderState::Delivering);
    // Asking too early returns nothing and must not use up the prizes.
    EXPECT_TRUE(takeDelivery(game, *ladder).empty());

    game.calendar.advance(3 * settings->addTime);
    EXPECT_EQ(ladderState(game, *ladder), LadderState::Arrived);
    EXPECT_EQ(takeDelivery(game, *ladder).size(), 3);
    EXPECT_TRUE(takeDelivery(game, *ladder).empty());
    EXPECT_EQ(cards(), before + 2) << "the third prize was gems";
    // The day counts from the climb and not from the delivery. Together with the 3 * addTime that
    // have passed, this is one second short of dayTime.
    game.calendar.advance(settings->dayTime - 3 * settings->addTime - 1);
    EXPECT_EQ(ladderState(game, *ladder), LadderState::Resting);
    game.calendar.advance(1);
    EXPECT_EQ(ladderState(game, *ladder), LadderState::Open);
}

TEST_F(PrizeLadderTest, ADeliveryWaitsForThePrizeThatIsStillToBePicked) {
    climb(5);
    game.calendar.advance(5 * settings->addTime);
    // The delivery time is over, but the missing pick holds it back. Once it is made, the prizes
    // have arrived without a further wait.
    EXPECT_EQ(ladderState(game, *ladder), LadderState::Open);
    pickPrize(game, *ladder, SWORD);
    EXPECT_EQ(ladderState(game, *ladder), LadderState::Arrived);
    EXPECT_EQ(wonOnStep(game, *ladder, 5).picked, SWORD);
    EXPECT_EQ(wonOnStep(game, *ladder, 1).drawn.size(), 1);
}

TEST_F(PrizeLadderTest, SettingTheClockBackNeitherLocksItNorWithholdsPrizes) {
    climb(2);
    game.calendar.advance(-30 * DAY);
    EXPECT_EQ(ladderState(game, *ladder), LadderState::Delivering);
    // The usual time for two steps is enough, so the 30 days that the clock lost aren't added to
    // the wait.
    game.calendar.advance(2 * settings->addTime);
    EXPECT_EQ(takeDelivery(game, *ladder).size(), 2);
    game.calendar.advance(-30 * DAY);
    EXPECT_EQ(ladderState(game, *ladder), LadderState::Resting);
    // The rest after a delivery also lasts no longer than one dayTime, although the clock was set
    // back once more.
    game.calendar.advance(settings->dayTime);
    EXPECT_EQ(ladderState(game, *ladder), LadderState::Open);
}

}  // namespace
}  // namespace ravel
