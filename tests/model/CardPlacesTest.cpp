// Tests of the places where the player buys or wins cards: the card shop, the slot machine, and the
// chests of side battles, whose contents are shown beforehand.
#include "model/Costs.h"
#include "model/cards/CardManager.h"
#include "model/cards/CardTypes.h"
#include "model/cards/Prizes.h"
#include "model/map/CardsShop.h"
#include "model/map/LevelsManager.h"
#include "model/map/SlotMachine.h"
#include "services/state/GameData.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

// ---- the card shop

TEST(CardsShop, SellsMoreAfterEachBattleAndEachCardOnce) {
    // A shop starts with nothing for sale, because no battle that releases its goods has been won
    // yet.
    TestGame game;
    game.levels.addLevel("cardsShop1");
    const NodeData& shop = game.levels.getLevelDataFile("cardsShop1");
    EXPECT_TRUE(itemsOnSale(game, shop).empty());

    // A progress of 1 marks level6 as won, and that alone brings the three items on sale.
    game.levels.addLevel("level6")->progress = 1;
    const auto items = itemsOnSale(game, shop);
    ASSERT_EQ(items.size(), 3);
    EXPECT_EQ(items.front().card, "KnightHead") << "the most expensive card comes first";

    const auto cards = game.cards.getMyCards().size();
    buyCard(game, shop, "KnightHead");
    EXPECT_EQ(game.cards.getMyCards().size(), cards + 1);
    EXPECT_EQ(itemsOnSale(game, shop).size(), 2);
    // getItems still lists the bought card, while itemsOnSale leaves it out, so the two counts
    // differ by one after a purchase.
    EXPECT_EQ(getItems(game, shop).size(), 3);
    buyCard(game, shop, "KnightHead");
    EXPECT_EQ(itemsOnSale(game, shop).size(), 2) << "a card that is no longer for sale is ignored";
}

TEST(CardsShop, CountsTheCheaperOfTwoEqualCardsAsTheOneBought) {
    TestGame game;
    game.levels.addLevel("level6")->progress = 1;
    // The record keeps only the names of bought cards, so one "Elf" can't tell which of the two
    // prices was paid. The offer at 20 is taken as the one bought, which leaves the one at 50.
    game.levels.addLevel("cardsShop1")->boughtCards = {"Elf"};
    NodeData shop;
    shop.name = "cardsShop1";
    shop.settings = node::CardsShop{{{"level6", "Elf", 50}, {"level6", "Elf", 20}}};
    const auto items = itemsOnSale(game, shop);
    ASSERT_EQ(items.size(), 1);
    EXPECT_EQ(items[0].price, 50);
}

// ---- the slot machine

struct SlotMachineTest : testing::Test {
    TestGame game;
    const Seconds readyTime = game.costs.slotMachine.readyTime,
                  restTime = game.costs.slotMachine.restTime;
    // This refers to a record inside the game, so the game has to be declared first and must
    // outlive it.
    NodeRecord& machine = *game.levels.addLevel("adsSlot1");
};

TEST_F(SlotMachineTest, IsReadyAndRestsInTurn) {
    // Each pair holds the length of a phase and whether the machine is ready in it. The first
    // ready phase lasts only 20 seconds, later ones readyTime. The clock moves by exactly one
    // phase, so the next turnPhase has to switch at the very end.
    for (const auto& [length, isReady] : {std::pair<Seconds, bool>(20, true),
                                          {restTime, false},
                                          {readyTime, true},
                                          {restTime, false}}) {
        turnPhase(game, machine);
        EXPECT_EQ(machine.isReady, isReady);
        EXPECT_EQ(machine.time - game.data.getTime(), length);
        game.calendar.advance(length);
    }
    turnPhase(game, machine);
    // Without a correction the end of the phase would now be a whole day further away than
    // readyTime.
    game.calendar.advance(-DAY);
    turnPhase(game, machine);
    EXPECT_LE(machine.time - game.data.getTime(), readyTime) << "a clock set back doesn't lock it";
}

TEST_F(SlotMachineTest, AReelPaysOnceForEachFilm) {
    const std::size_t before = game.cards.getMyCards().size();
    payReel(game, machine, 0);
    // The first ready phase lasts 20 seconds, so at 21 the machine goes to rest while reel 0 is
    // paid for but not yet stopped. Reel 1 can still be paid for after that.
    game.calendar.advance(21);
    turnPhase(game, machine);
    EXPECT_FALSE(machine.isReady) << "the next film was too long";
    payReel(game, machine, 1);
    const Seconds end = machine.time;
    EXPECT_EQ(stopReel(game, machine, 0, 9), (CardRecord{Card{"StuffTpRing", CardKind::Item}}));
    EXPECT_EQ(machine.time, end) << "the machine rests only after the last reel has stopped";
    // The payment was used up by the first stop, so stopping the same reel again adds no second
    // card.
    stopReel(game, machine, 0, 9);
    EXPECT_EQ(game.cards.getMyCards().size(), before + 1);

    // This stop pays 75 coins instead of a card. No paid reel is left after it, so the rest starts
    // anew from the current time.
    stopReel(game, machine, 1, 1);
    EXPECT_EQ(machine.coins, 75);
    EXPECT_FALSE(machine.isReady);
    EXPECT_EQ(machine.time, game.data.getTime() + restTime);
}

TEST_F(SlotMachineTest, AFullBarPaysAPackOnce) {
    const std::size_t before = game.cards.getMyCards().size();
    // A structured binding has to name all members in the order of their declaration, even those
    // that aren't used here.
    const auto& [ready, rest, maxCoins, packCount, reels] = game.costs.slotMachine;
    EXPECT_TRUE(openCardPack(game, machine).empty());
    // Each round adds 75 coins until the total reaches maxCoins, where the bar is expected to
    // stand exactly.
    for (int coins = 0; coins < maxCoins; coins += 75) {
        payReel(game, machine, 1);
        stopReel(game, machine, 1, 1);
    }
    EXPECT_EQ(machine.coins, maxCoins);
    EXPECT_EQ(openCardPack(game, machine).size(), packCount);
    // Opening the pack empties the bar, so a second try gives nothing.
    EXPECT_TRUE(openCardPack(game, machine).empty());
    EXPECT_EQ(game.cards.getMyCards().size(), before + packCount);
}

// ---- chests

TEST(ChestContents, ListsChancesCertainCardsAndTheBestCards) {
    const TestGame game;
    // Each inner list holds the odds of one card, so three lists describe a chest with three
    // cards.
    const auto contents = [&](std::vector<Odds> cards) {
        return contentsOf(game, {.name = {}, .image = {}, .cards = std::move(cards)});
    };
    // The two certain rare cards are counted together as RARE 2. Only the card with odds of 0.3
    // and 0.7 is listed under chances, with COMMON first.
    const auto mixed = contents({{{"RARE", 1}}, {{"RARE", 0.3}, {"COMMON", 0.7}}, {{"RARE", 1}}});
    ASSERT_EQ(mixed.chances.size(), 2);
    EXPECT_EQ(mixed.chances[0].rarity, "COMMON");
    EXPECT_EQ(mixed.chances[1].share, 0.3);
    EXPECT_EQ(mixed.sure, (std::vector<std::pair<std::string, int>>{{"RARE", 2}}));
    EXPECT_TRUE(mixed.bestCards.empty());

    // Certain cards of different rarities aren't merged, so sure has two entries.
    const auto sure = contents({{{"IMMORTAL", 1}}, {{"COMMON", 1}}});
    EXPECT_EQ(sure.chances.size(), 1);
    EXPECT_EQ(sure.sure.size(), 2);
    EXPECT_TRUE(std::ranges::count(sure.bestCards, "Naruto"));
}

}  // namespace
}  // namespace ravel
