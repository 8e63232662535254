/*
 * Tests which cards the random draws may give and how often. A table lists the ways to get cards,
 * each as a function that deals once and returns the names, and one test runs them all before and
 * after a hero is hired. The other tests call the drawing functions directly with small decks. As
 * the results are random, the tests repeat a draw many times and judge the names they have
 * collected.
 */
#include <functional>
#include <set>

#include "model/Draws.h"
#include "model/cards/CardDefinitions.h"
#include "model/cards/CardExchange.h"
#include "model/cards/CardManager.h"
#include "model/cards/CardTypes.h"
#include "model/heroes/HeroDataManager.h"
#include "model/map/CardsShop.h"
#include "model/map/LevelsManager.h"
#include "model/map/PrizeLadder.h"
#include "model/map/TimeEvents.h"
#include "model/shop/Offer.h"
#include "model/shop/Purchase.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

using Names = std::vector<std::string>;

constexpr const char* FENNA = "Hero6";

Names namesOf(const std::vector<CardRecord>& records) {
    Names names;
    for (const CardRecord& record : records) {
        // Prizes can also be amounts, which have no card name and are skipped.
        if (const auto* card = std::get_if<Card>(&record)) names.push_back(card->name);
    }
    return names;
}

/// A way to win, choose or buy cards. Each has some that only Fenna can wear, and enough others.
struct Way {
    const char* name;
    // This is called 400 times with the same game, so a way that changes its record has to put it
    // back first.
    std::function<Names(Game&)> deal;
};

// Two of these are gear that is of no use without Fenna, and two suit everybody. So there is
// something to give before and after she is hired.
const PrizeChoice CHOICE{{"GirlBook", "Ninja", "GirlHead", "Elf"}, 2};

const Way WAYS[] = {
    {"chest",
     [](Game& game) {
         return namesOf(drawChest(game, {"", "", {{{"RARE", 1}}, {{"ANCIENT", 1}}}}));
     }},
    {"what a chest tells",
     [](Game& game) { return contentsOf(game, {"", "", {{{"ANCIENT", 1}}}}).bestCards; }},
    {"prize", [](Game& game) { return namesOf(drawPrizes(game, {CHOICE.cards})); }},
    {"pack", [](Game& game) { return namesOf(givePackCards(game, "TYPE_PACK_ITEMS_1")); }},
    {"offer",
     [](Game& game) {
         return namesOf(giveOffer(game, {.item = "one", .grades = {{"RARE_item", 9}}}));
     }},
    {"swap stall",
     [](Game& game) {
         for (const auto& [name, card] : game.cardDefinitions.all()) game.cards.setKnown(name);
         // Each round adds a Knight, so there is always one to hand in.
         game.cards.addNewCard({"Knight"});
         return Names{exchangeCard(game, {"Knight"}).name};
     }},
    {"shop",
     [](Game& game) {
         NodeData shop;
         shop.name = "cardsShop1";
         shop.settings = node::CardsShop{{{"level1", "GirlBook", 9}, {"level1", "Elf", 9}}};
         // Both items belong to level1, so winning it puts them on sale. Nothing is bought, and
         // the next round finds the same stock.
         game.levels.addLevel("level1")->progress = 1;
         game.levels.addLevel(shop.name);
         Names names;
         for (const auto& item : itemsOnSale(game, shop)) names.push_back(item.card);
         return names;
     }},
    {"gate",
     [](Game& game) {
         NodeData gate;
         gate.name = "timeEvent1";
         node::TimeEvent::Zone zone;
         zone.win = {CHOICE};
         gate.settings = node::TimeEvent{1, 1, 5, {zone}};
         // The gate has only one zone, so each round has to start from level 0 again.
         game.levels.addLevel(gate.name)->level = 0;
         return winEvent(game, gate).offer;
     }},
    {"ladder",
     [](Game& game) {
         NodeData ladder;
         ladder.name = "kazanova1";
         ladder.win = {{}};
         // The ordinary prizes are empty and both lists of main prizes hold the same choice, so
         // the names can only come from that choice.
         ladder.settings = node::Ladder{.dayTime = 1,
                                        .addTime = 1,
                                        .helpWin = {{}},
                                        .mainPrize = {{1, CHOICE}},
                                        .helpMainPrize = {{1, CHOICE}}};
         NodeRecord& record = *game.levels.addLevel(ladder.name);
         // Puts the ladder back to its start and drops the offer of the last round, which would
         // otherwise hide a climb that offers nothing.
         record.counter = 0;
         record.offer.clear();
         climbLadder(game, ladder);
         return record.offer;
     }},
};

TEST(Draws, GearIsDrawnOnlyForPlayersWhoHaveItsHero) {
    TestGame game;
    const auto isForFenna = [&game](const std::string& name) {
        const CardDefinition* card = game.cardDefinitions.find(name);
        // The type is checked first, so item is asked only for cards that are items.
        return card && card->cardType == CardKind::Item &&
               game.cardDefinitions.item(name).hero == FENNA;
    };
    // The order matters, since both passes share one game and the hero stays once she is hired.
    for (const bool isHired : {false, true}) {
        if (isHired) game.heroes.addHeroByName(FENNA);
        for (const Way& way : WAYS) {
            Names found;
            for (int i = 0; i < 200; ++i) {
                const Names dealt = way.deal(game);
                EXPECT_FALSE(dealt.empty()) << way.name;
                found.insert(found.end(), dealt.begin(), dealt.end());
            }
            // This checks both directions: without the hero not one of her items may turn up in
            // 200 rounds, and with her at least one has to.
            EXPECT_EQ(std::ranges::any_of(found, isForFenna), isHired) << way.name;
        }
    }
}

TEST(Draws, AnItemForOneHeroThatCannotBeForgedIsDrawnOnce) {
    TestGame game;
    const Names deck{"BaseballBat", "PetCrow", "RedSword"};
    EXPECT_EQ(drawable(game, deck), deck);
    // The bat is worn and the other two lie in the pool. A worn item counts as owned too, so only
    // the bat drops out: it suits a single hero and can't be forged.
    game.cards.addHeroCard("Hero1", "sword", {"BaseballBat", CardKind::Item});
    game.cards.addNewCard({"PetCrow", CardKind::Item});
    game.cards.addNewCard({"RedSword", CardKind::Item});
    EXPECT_EQ(drawable(game, deck), (Names{"PetCrow", "RedSword"}))
        << "any hero can wear the crow, and the red sword can be forged";
}

TEST(Draws, RepeatACardOnlyIfThatIsAllowed) {
    TestGame game;
    const Names deck{"Elf", "G5", "Ufo"};
    // Asking for as many cards as the deck has leaves nothing to chance, so they come in the order
    // of the deck and the draw isn't called random.
    const Draw allCards = getCardsByArray(game, deck, 3);
    EXPECT_EQ(allCards.names, deck);
    EXPECT_FALSE(allCards.isRandom);
    // No card is repeated to fill the number, so 5 out of 3 gives 3.
    EXPECT_EQ(getCardsByArray(game, deck, 5).names.size(), 3);
    EXPECT_TRUE(getCardByArray(game, {}).names.empty());
    const Draw onlyUseful = getCardByArray(game, {"GirlBook", "Elf", "GirlHead"});
    EXPECT_EQ(onlyUseful.names, Names{"Elf"});
    EXPECT_FALSE(onlyUseful.isRandom) << "the card is certain, so it can be shown";
    EXPECT_EQ(getCardByArray(game, {"GirlBook"}).names, Names{"GirlBook"}) << "better than nothing";

    std::set<Names> pairs;
    for (int i = 0; i < 100; ++i) pairs.insert(getCardsByArray(game, deck, 2).names);
    // Three cards give 3 * 2 = 6 ordered pairs. If all are equally likely, the chance that 100
    // draws miss one of them is below one in a million.
    EXPECT_EQ(pairs.size(), 6);
    for (const Names& pair : pairs) EXPECT_NE(pair[0], pair[1]);
    // This function may repeat cards, so a single name fills all three places. An empty deck still
    // gives nothing.
    EXPECT_EQ(getCardsLikeThis(game, {"Elf"}, 3), (Names{"Elf", "Elf", "Elf"}));
    EXPECT_TRUE(getCardsLikeThis(game, {}, 3).empty());
}

}  // namespace
}  // namespace ravel
