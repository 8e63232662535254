/*
 * Checks the exchange of one card for another and the list of cards that may be given. Both work
 * on the cards held by the game's CardManager, so the tests first add cards and then compare names
 * and totals before and after.
 */
#include "model/cards/CardExchange.h"
#include "model/cards/CardManager.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

struct Exchange : testing::Test {
    int countOf(const std::string& name) const {
        return static_cast<int>(std::ranges::count(game.cards.getMyCards(), name, &Card::name));
    }
    TestGame game;
};

TEST_F(Exchange, GivesExactlyOneOtherCardForACard) {
    for (int copy = 0; copy < 3; ++copy) game.cards.addNewCard({"Ninja"});
    game.cards.addNewCard({"Knight"});
    // Only these two are marked as known, so Elf is the only card that can come back for a Ninja.
    for (const char* known : {"Elf", "Ninja"}) game.cards.setKnown(known);
    const std::size_t before = game.cards.getMyCards().size();
    const int ninjas = countOf("Ninja");
    const Card received = exchangeCard(game, {"Ninja"});
    EXPECT_EQ(game.cards.getMyCards().size(), before);
    EXPECT_EQ(countOf("Ninja"), ninjas - 1);
    EXPECT_EQ(received.name, "Elf") << "the only other card that the player knows";
    // The many repeats make it likely that an occasional wrong choice would show.
    for (int copy = 0; copy < 20; ++copy) {
        game.cards.addNewCard({"Ninja"});
        EXPECT_EQ(exchangeCard(game, {"Ninja"}).name, "Elf");
    }

    // The player has no Shaman, so the card asked for is returned but not added.
    EXPECT_EQ(exchangeCard(game, {"Shaman"}), Card{"Shaman"})
        << "without such a card the player gets nothing";
    // Each of the 20 rounds added a Ninja and turned it into an Elf, and the refused exchange
    // added nothing.
    EXPECT_EQ(game.cards.getMyCards().size(), before + 20);
}

TEST_F(Exchange, ListsCardsThatCanBeMergedOnceAndNoRareOrBetterOnes) {
    for (int copy = 0; copy < 3; ++copy) game.cards.addNewCard({"Ninja"});
    game.cards.addNewCard({"Naruto"});
    game.cards.addNewCard({"Ninja", CardKind::Defender, 2});
    const std::vector<Card> offered = exchangeableCards(game);
    // Three equal copies must appear as a single entry.
    EXPECT_EQ(std::ranges::count(offered, Card{"Ninja"}), 1);
    EXPECT_EQ(std::ranges::count(offered, "Naruto", &Card::name), 0);
    EXPECT_EQ(std::ranges::count(offered, 2, &Card::level), 0);
}

}  // namespace
}  // namespace ravel
