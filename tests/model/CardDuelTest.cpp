/*
 * Checks the card duel in three layers: the rules of the board, the player's deck, and a match
 * that is driven by messages. The match is read from a start message, and later messages are heard
 * first and then taken out as turns, which endTurn() applies. Because messages may be broken, late
 * or repeated, many cases change one detail of a valid message and look at what takeTurn() gives
 * back.
 */
#include "model/cards/CardManager.h"
#include "model/minigames/DuelDeck.h"
#include "services/saves/LoadSave.h"
#include "support/DuelMessages.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

TEST(DuelRules, LetACardTakeWeakerNeighboursButNotTheNeighboursOfThose) {
    using enum DuelSide;
    DuelRules board;
    // The third value faces the cell on the right and the second one the cell with the smaller y.
    // So the card played at (1, 1) meets the 3 of this card and the 4 of the next.
    EXPECT_TRUE(board.makeStep(Opponent, {9, 9, 3, 9}, {0, 1}).empty());
    EXPECT_TRUE(board.makeStep(Opponent, {9, 4, 9, 9}, {1, 2}).empty());
    // This weak card touches the one that will be taken but not the cell (1, 1). It would fall
    // only if a taken card took others in its turn.
    EXPECT_TRUE(board.makeStep(Opponent, {1, 1, 1, 1}, {0, 0}).empty());
    const auto taken = board.makeStep(Player, {3, 3, 3, 3}, {1, 1});
    EXPECT_EQ(taken, std::vector<DuelCell>{(DuelCell{0, 1})}) << "3 takes 3, and not 4";
    // The scores fit two sides of five cards each, with one card taken: 5 + 1 and 5 - 1.
    EXPECT_EQ(board.score(Player), 6);
    EXPECT_EQ(board.score(Opponent), 4);
    EXPECT_EQ(board.getPlaceLeft(), 5);
}

TEST(DuelDeck, KnowsTheValuesOfCardsAndHoldsOnlyThoseOfThePlayer) {
    TestGame game;
    DuelDeck& deck = game.duelDeck;
    EXPECT_EQ(deck.valuesOf({.name = "Knight", .level = 3}), (DuelValues{3, 4, 5, 6}));
    const DuelValues first = deck.valuesOf({"Healer"});
    DuelValues third = deck.valuesOf({.name = "Healer", .level = 3});
    // Level 3 is worth 2 more on every side than the same card without a given level.
    for (int& value : third) value -= 2;
    EXPECT_EQ(first, third);

    game.cards.grantCards(std::vector<CardRecord>{Card{"Healer"}});
    // Only one Healer was granted, so the second is dropped as well as the Naruto: copies are
    // counted, not just names.
    for (const char* name : {"Healer", "Healer", "Naruto"}) deck.add({name});
    deck.dropUnowned(game.cards);
    EXPECT_EQ(deck.cards(), std::vector<Card>{{"Healer"}});
    // A second game gets the first one's save data, which shows that the deck is part of the save.
    TestGame later;
    ASSERT_TRUE(later.saves.loadThisData(game.saves.getDataToSave()));
    EXPECT_EQ(later.duelDeck.cards(), deck.cards());
}

// The match is declared after the game because it is read with it. The result of read() is used
// unchecked, so duelStart() must stay a message that is accepted.
struct Duel : testing::Test {
    void receive(const Json& message) { match.hearTurn(recordOf(message)); }
    TestGame game;
    DuelMatch match = *DuelMatch::read(game, recordOf(duelStart()));
};

TEST_F(Duel, RefusesAMatchThatCannotBePlayed) {
    const struct {
        const char* place;
        Json value;
    } broken[]{
        {"/id", 5},
        {"/challenge", "none"},
        {"/challenge/data/nextPlayer", "somebody"},
        {"/challenge/data/accepted", Json::array()},
        {"/challenge/data/matchData/gameRules/players/you/cards", Json::array()},
        {"/challenge/data/matchData/gameRules/players/you/cards/0/name", "Nobody"},
        {"/challenge/data/matchData/gameRules/players/me/cards/4/level", 7},
        {"/challenge/data/matchData/gameRules/players/me/cards/4/data", {1, 2}},
    };
    for (const auto& [place, value] : broken) {
        Json reply = duelStart();
        // Each case begins with a fresh valid message and replaces one value by its path, so a
        // refusal can only come from that value.
        reply[Json::json_pointer(place)] = value;
        EXPECT_FALSE(DuelMatch::read(game, recordOf(reply))) << place;
    }
}

TEST_F(Duel, IgnoresBrokenMessagesAndImpossibleTurns) {
    const std::string step = "/data/challenge/matchData/step";
    const std::pair<std::string, Json> broken[]{
        {"/data/challenge/nextPlayer", "somebody"},
        {"/data/challenge/matchData/tries", "many"},
        {"/data/challenge/matchData/tries", 10},
        {"/data/challenge/matchData/gameRules/score", 5},
        {step + "/x", 3},
        {step + "/y", -1},
        {step + "/card", 5},
        {step + "/player", 7},
        {step + "/stepArray", {{{"x", 9}, {"y", 0}, {"owner", "me"}}}},
    };
    for (const auto& [place, value] : broken) {
        Json message = duelTurn({});
        message[Json::json_pointer(place)] = value;
        receive(message);
        EXPECT_FALSE(match.takeTurn()) << place;
    }
    // The first turn is still accepted after all the broken ones, so they have neither used up its
    // number nor changed the board.
    receive(duelTurn({}));
    EXPECT_TRUE(match.takeTurn());
    // A refused turn doesn't block its number either: number 2 is refused twice here, and accepted
    // when the card and the cell are both free.
    receive(duelTurn({.tries = 2, .card = 1}));
    EXPECT_FALSE(match.takeTurn()) << "the cell is taken";
    receive(duelTurn({.tries = 2, .card = 0, .x = 1}));
    EXPECT_FALSE(match.takeTurn()) << "the card lies on the board";
    receive(duelTurn({.tries = 2, .card = 1, .x = 1}));
    EXPECT_TRUE(match.takeTurn());
}

TEST_F(Duel, ReturnsLateAndRepeatedTurnsOnceAndInOrder) {
    // Turn 2 arrives first and must wait until turn 1 is there.
    receive(duelTurn({.tries = 2, .card = 1, .x = 1}));
    EXPECT_FALSE(match.takeTurn());
    receive(duelTurn({.tries = 1}));
    // A second message for turn 1, with another card. The check of `step.card` below expects card
    // 0, so the first message counts.
    receive(duelTurn({.tries = 1, .card = 2, .x = 2}));
    for (const int tries : {1, 2}) {
        const auto turn = match.takeTurn();
        ASSERT_TRUE(turn);
        EXPECT_EQ(turn->tries, tries);
        EXPECT_EQ(turn->step.card, tries - 1);
    }
    // Turn 1 has been handed out already, so a late copy is dropped even with a free card and
    // cell.
    receive(duelTurn({.tries = 1, .card = 3, .y = 2}));
    EXPECT_FALSE(match.takeTurn());
}

TEST_F(Duel, LetsThePlayerMoveOnlyInTurnAndNotAfterTheEnd) {
    EXPECT_TRUE(match.makeStep(0, {1, 1}));
    // The player's first step isn't confirmed yet, and he can't make a second one. The message
    // below brings that same step back as turn 1.
    EXPECT_FALSE(match.makeStep(1, {0, 0}));
    receive(duelTurn({.tries = 1, .player = "me", .x = 1, .y = 1, .next = "you"}));
    match.endTurn(*match.takeTurn());
    EXPECT_FALSE(match.isMyTurn());
    receive(duelTurn({.tries = 2}));
    match.endTurn(*match.takeTurn());
    // It is the player's turn again, so these two steps fail for other reasons: the cell is taken,
    // and then the card has been played.
    EXPECT_FALSE(match.makeStep(1, {1, 1}));
    EXPECT_FALSE(match.makeStep(0, {2, 2}));
    EXPECT_TRUE(match.isMyTurn());
    match.hearEnd(DuelEnd::Lost, {});
    // The first end that is heard stays; a later one doesn't change it.
    match.hearEnd(DuelEnd::Won, {});
    EXPECT_EQ(match.end(), DuelEnd::Lost);
    EXPECT_FALSE(match.makeStep(1, {2, 2}));
}

TEST_F(Duel, PlaysTheLastCardByItself) {
    // Eight turns fill the cells row by row and the sides use their cards 0 to 3 in turn. In turn
    // 6, for example, place 5 gives card 2 at (2, 1). That leaves card 4 and the cell (2, 2), the
    // only step still possible.
    for (int tries = 1; tries <= 8; ++tries) {
        EXPECT_FALSE(match.lastStep());
        const int place = tries - 1;
        receive(duelTurn({.tries = tries,
                          .player = tries % 2 ? "you" : "me",
                          .card = place / 2,
                          .x = place % 3,
                          .y = place / 3}));
        match.endTurn(*match.takeTurn());
    }
    const auto last = match.lastStep();
    ASSERT_TRUE(last);
    EXPECT_EQ(last->card, 4);
    EXPECT_EQ(last->cell, (DuelCell{2, 2}));
}

}  // namespace
}  // namespace ravel
