/*
 * Plays through the offers a player can get: timed ones in a heroes line and a towers line, sales
 * sent by a server, and sales begun by events. The tests put progress, purchases or an edited save
 * into a TestGame, move its calendar and then ask what is on show. For timed offers a call of
 * check shows the current ones, and finish closes one as bought or ignored, which starts the wait
 * for the next. The calendar has to move between these calls, because ends and waits are measured
 * against the game's time.
 */
#include "engine/Record.h"
#include "model/cards/CardDefinitions.h"
#include "model/cards/CardManager.h"
#include "model/cards/CardTypes.h"
#include "model/heroes/HeroDataManager.h"
#include "model/map/LevelsManager.h"
#include "model/shop/CloudSales.h"
#include "model/shop/EventSales.h"
#include "model/shop/HeroOffersManager.h"
#include "model/units/Roster.h"
#include "services/events/CardEvents.h"
#include "services/outside/Notifications.h"
#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"
#include "services/state/GameData.h"
#include "support/OfferTimes.h"

namespace ravel {
namespace {

// Opening level5 alone brings an offer for a hero, and island2 alone brings one of type TU, so a
// test of a single line adds just one of these places.
void openBothLines(Game& game) {
    for (const char* place : {"level5", "island2"}) game.levels.addLevel(place)->progress = 3;
}

// Goes through a purchase without a real shop: the payment is noted, the contents are handed over,
// and finish gets true. An offer that the player ignores gets finish with false and nothing else.
void buy(Game& game, const TimedOffer& offer) {
    game.data.updatePayTypeByItem(offer.item);
    giveOffer(game, offer);
    game.timedOffers.finish(offer.item, true);
}

std::vector<const TimedOffer*> offersOf(std::span<const HeroOffersManager::Shown> shown,
                                        OfferLine line) {
    std::vector<const TimedOffer*> offers;
    for (const auto& it : shown) {
        if (it.offer->line == line) offers.push_back(it.offer);
    }
    return offers;
}

/// True if the line has another offer that any player may get, however much he pays.
bool hasMore(const Game& game, OfferLine line) {
    // Judges from the table and from what the player owns, without asking the manager what it
    // plans, so that the long test has an independent opinion.
    return std::ranges::any_of(game.timedOffers.offers(), [&](const TimedOffer& offer) {
        if (offer.line != line || game.data.isBuyed(offer.item)) return false;
        // Other tiers may depend on how much the player pays, so they don't count as certain.
        if (line == OfferLine::Towers) return offer.tier == 3 || offer.isCheap();
        // An offer that contains heroes counts while its owner is missing, and one without heroes
        // counts once the owner has joined. With the owner missing and heroes inside, both sides
        // are false, so it counts; after he joins, the left side turns true and it doesn't.
        return game.heroes.isMyHero(offer.owner) == offer.heros.empty();
    });
}

// ---- the tables

void checkOffer(const Game& game, const Offer& offer) {
    // Adds the product to the message of any check that fails below, since this runs for long
    // tables.
    SCOPED_TRACE(offer.item);
    EXPECT_GT(game.data.priceOf(offer.item), 0);
    // The sale is the share of the price that is saved: 0 claims nothing, and 1 would mean that
    // the offer is free.
    EXPECT_TRUE(offer.sale >= 0 && offer.sale < 1);
    EXPECT_LE(contentsOf(offer, game.cardTypes).piles.size(), 5U);
    EXPECT_FALSE(offer.cards.empty() && offer.heros.empty());
}

TEST(OfferTables, EveryOfferFitsItsWindow) {
    TestGame game;
    for (const TimedOffer& offer : game.timedOffers.offers()) {
        checkOffer(game, offer);
        for (const auto& [deck, count] : offer.grades) {
            // The rarity is the part of the deck's name before its first underscore. A name
            // without one is taken whole, because substr stops at the end of the text.
            const std::string rarity = deck.substr(0, deck.find('_'));
            EXPECT_TRUE(game.cardTypes.hasDeck(rarity)) << deck;
            EXPECT_GT(count, 0);
        }
        if (offer.line == OfferLine::Heroes) continue;
        EXPECT_EQ(offer.cards.front(), offer.owner) << offer.item;
        // One pile fewer than checkOffer allows, because the gems take a place of their own: 4
        // piles and the gems make 5.
        EXPECT_LE(contentsOf(offer, game.cardTypes).piles.size(), 4U) << "and the gems";
        // The last unit in the list is taken as the strongest form of the defender, and it must
        // have a skin for its tower.
        const int strongest = game.cardDefinitions.defender(offer.owner).unitsArray.back();
        EXPECT_FALSE(game.roster.getData(strongest).towerSkin.empty()) << offer.item;
    }
    for (const EventSale& sale : game.eventSales.all()) checkOffer(game, sale);
    for (const char* product : {"com.tavrune.hsg_hero2_1", "com.tavrune.hsg_hero6_1"})
        EXPECT_NE(game.timedOffers.getSaleData(product), nullptr) << product;
}

// ---- day after day

/// A player who opens the map on certain days and buys some of the offers. The game is restarted
/// for each visit.
struct Visits {
    // Becomes the last part of the test's name, so it must be unique and made of letters, digits
    // or underscores.
    const char* name;
    std::vector<Seconds> steps;  // times between the visits, repeated
    int buysEvery;               // buys every second offer if it is 2, and so on; 0: none
};

class OfferDays : public testing::TestWithParam<Visits> {};

// Plays 60 visits, each in a new game that knows the earlier ones only through the save in the
// shared folder. What the test itself remembers lives outside the loop and is compared with what
// the game shows.
TEST_P(OfferDays, NoLineStopsOrSellsWhatThePlayerHas) {
    const TempFolder documents;
    Seconds now = 0;
    // The number of the visit on which a line last showed an offer. A line gets its entry when it
    // first appears, so two entries at the end prove that neither stayed silent.
    std::map<OfferLine, int> lastSeen;
    std::set<std::string> bought;
    int seen = 0;
    const auto& [name, steps, buysEvery] = GetParam();
    for (std::size_t visit = 0; visit < 60; ++visit) {
        SCOPED_TRACE(visit);
        // The steps start again when they run out. With steps of 1, 5 and 2 days, the first four
        // visits fall on days 1, 6, 8 and 9.
        now += steps[visit % steps.size()];
        TestGame game(testPlatform(documents.path));
        // A new game starts at the same time as the one before, so the whole sum is added and not
        // just the last step. This comes before the save is loaded, so that loading already sees
        // the time of the visit.
        game.calendar.advance(now);
        game.saves.init();
        // Later visits get this progress from the save.
        if (visit == 0) openBothLines(game);
        const auto shown = game.timedOffers.check();
        for (const OfferLine line : {OfferLine::Heroes, OfferLine::Towers})
            ASSERT_LE(offersOf(shown, line).size(), 1U);
        for (const auto& [offer, end, isNew] : shown) {
            // An end of 0 marks an offer without a running clock. Otherwise the time left can't
            // exceed the longest length, even after the clock was set back.
            const Seconds left = end - game.data.getTime();
            if (end != 0) EXPECT_TRUE(left > 0 && left <= longest(game, "length")) << left;
            EXPECT_FALSE(game.data.isBuyed(offer->item)) << offer->item;
            EXPECT_TRUE(isWanted(*offer, game.data, game.heroes)) << offer->item;
            ++seen;
            // Counts offers of both lines over all visits: with 3, the third, sixth and ninth
            // offers shown are bought. The test for 0 comes first and prevents a division by zero.
            const bool isBought = buysEvery > 0 && seen % buysEvery == 0;
            if (isBought) {
                const int gems = game.data.gems();
                buy(game, *offer);
                EXPECT_EQ(game.data.gems() - gems, contentsOf(*offer, game.cardTypes).gems);
                // The set outlives the restarts, so an offer that returns many visits after its
                // purchase is noticed too.
                const bool isNewPurchase = bought.insert(offer->item).second;
                EXPECT_TRUE(isNewPurchase) << offer->item;
            } else if (end == 0) {
                // An offer with an end runs out by itself, but one without has to be closed, or
                // the wait for the next one wouldn't begin.
                game.timedOffers.finish(offer->item, false);
            }
            lastSeen[offer->line] = static_cast<int>(visit);
        }
        // The gap is counted in visits and the wait in whole days, with 2 to spare. If the longest
        // wait were 3 days, a line with more to offer could be missing for 5 visits but not for 6.
        for (const auto& [line, when] : lastSeen) {
            // After the longest wait the next offer must have been shown.
            if (hasMore(game, line))
                EXPECT_LE(static_cast<int>(visit) - when, longest(game, "skipWait") / DAY + 2);
        }
        // Comes last, so that the next game finds the purchases and closed offers of this visit.
        game.saves.save();
    }
    EXPECT_EQ(lastSeen.size(), 2U);
}

// The case with the clock jumps 400 days ahead and 700 back. Its seven steps add up to -295 days,
// so each round ends earlier than it began.
INSTANTIATE_TEST_SUITE_P(
    , OfferDays,
    testing::Values(Visits{"daily", {DAY}, 0}, Visits{"buysAll", {DAY}, 1},
                    Visits{"buysSome", {DAY + HOUR}, 3},
                    Visits{"skipsDays", {DAY, 5 * DAY, 2 * DAY}, 4},
                    Visits{"setsTheClock", {DAY, 400 * DAY, -700 * DAY, DAY, DAY, DAY, DAY}, 5}),
    [](const auto& info) { return std::string(info.param.name); });

// ---- what comes next

TEST(HeroOffers, BeginWithTheGuestAndThenDependOnWhatThePlayerBuys) {
    TestGame game;
    // Nothing is offered before the player has reached a certain place on the map.
    EXPECT_TRUE(game.timedOffers.check().empty());
    game.data.data["FIRST_OFFER_HERO"] = "Hero6";
    game.levels.addLevel("level5")->progress = 3;
    auto shown = game.timedOffers.check();
    ASSERT_EQ(shown.size(), 1U);
    EXPECT_EQ(shown[0].offer->item, "com.tavrune.hsg_hero6_1");

    // The player ignores the offer: a cheaper one follows, and a notification tells him.
    game.calendar.advance(longest(game, "length"));
    shown = game.timedOffers.check();
    ASSERT_EQ(shown.size(), 1U);
    // The time is up, so the offer comes with an end of 0. The wait for the next one begins when
    // it is closed, not here.
    EXPECT_EQ(shown[0].end, 0);
    game.timedOffers.finish(shown[0].offer->item, false);
    EXPECT_TRUE(game.notifications.notificationsData().contains("HSD"));
    game.calendar.advance(longest(game, "firstWait"));
    // The wait must be exceeded: nothing comes at its last second, and the next offer appears one
    // second later.
    EXPECT_TRUE(game.timedOffers.check().empty());
    game.calendar.advance(1);
    shown = game.timedOffers.check();
    ASSERT_EQ(shown.size(), 1U);
    EXPECT_EQ(shown[0].offer->offerType, OfferType::HSD);
    // This is a reference to the game's own plans, so the check after the purchase sees that the
    // entry has gone.
    const auto& plans = game.notifications.notificationsData();
    EXPECT_EQ(plans.at("HSD").time, shown[0].end);

    // The player buys the offer: the next one has things for his new hero.
    const std::string hero = shown[0].offer->owner;
    buy(game, *shown[0].offer);
    EXPECT_TRUE(game.heroes.isMyHero(hero));
    EXPECT_FALSE(plans.contains("HSD"));
    game.calendar.advance(longest(game, "heroWait") + 1);
    shown = game.timedOffers.check();
    ASSERT_EQ(shown.size(), 1U);
    EXPECT_EQ(shown[0].offer->offerType, OfferType::SG);
}

TEST(HeroOffers, NoNotificationIsSentIfTheHeroHasJoinedMeanwhile) {
    TestGame game;
    game.levels.addLevel("level5")->progress = 3;
    game.timedOffers.finish(game.timedOffers.check().at(0).offer->item, false);
    game.calendar.advance(longest(game, "firstWait") + 1);
    // The list that check returns is gone after this statement, but the offer it points to belongs
    // to the game and stays usable.
    const TimedOffer& offer = *game.timedOffers.check().at(0).offer;
    ASSERT_TRUE(game.notifications.notificationsData().contains("HSD"));
    game.heroes.addHeroByName(offer.owner);
    // The hero came without a purchase, so finish was never called for this offer; the plan still
    // has to be gone after this check.
    EXPECT_TRUE(game.timedOffers.check().empty());
    EXPECT_FALSE(game.notifications.notificationsData().contains("HSD"));
}

TEST(HeroOffers, AHeroWhomThePlayerGotOtherwiseIsNoLongerForSale) {
    TestGame game;
    game.levels.addLevel("level5")->progress = 3;
    const TimedOffer& offer = *game.timedOffers.check().at(0).offer;
    EXPECT_TRUE(game.timedOffers.isOnSale(offer));
    game.heroes.addHeroByName(offer.owner);
    // The offer is off sale as soon as the hero joins, before check has had a chance to replace
    // it.
    EXPECT_FALSE(game.timedOffers.isOnSale(offer));
    EXPECT_TRUE(game.timedOffers.check().empty());
    game.calendar.advance(longest(game, "length") + 1);
    const auto next = game.timedOffers.check();
    ASSERT_EQ(next.size(), 1U);
    EXPECT_NE(next[0].offer->owner, offer.owner);
}

TEST(HeroOffers, AnUnknownOfferInTheSaveStopsNeitherLine) {
    TestGame game;
    openBothLines(game);
    game.timedOffers.check();
    nlohmann::json record = game.saves.getDataToSave();
    // The inner pair starts with a string, so the JSON library makes an object of it: the product
    // is the key and its end the value. The end lies an hour ahead, so the entry can't be dropped
    // for being too old.
    record["save"]["offers"]["currentOffers"] = {{"com.tavrune.gone", TEST_TIME + HOUR}};
    record["save"]["offers"]["nextOffers"] = nlohmann::json::array();
    ASSERT_TRUE(game.saves.loadThisData(record));
    EXPECT_EQ(game.timedOffers.check().size(), 2U);
    // Asked again, because the first call may have replaced the unknown entry and the lines must
    // also survive that.
    EXPECT_EQ(game.timedOffers.check().size(), 2U);
}

// The first offer is the same for each payer. The types part at the second: a WHALE skips tier 1,
// and a WHALE_LOST gets type TUD.
TEST(HeroOffers, DependOnHowMuchThePlayerPays) {
    const struct {
        PayType payer;
        OfferType next;
        int leastTier;
    } cases[] = {{PayType::NON_PAYER, OfferType::TU, 1},
                 {PayType::WHALE, OfferType::TU, 2},
                 {PayType::WHALE_LOST, OfferType::TUD, 1}};
    for (const auto& [payer, expected, leastTier] : cases) {
        TestGame game;
        game.levels.addLevel("island2")->progress = 3;
        game.data.setPayType(payer);
        const TimedOffer& first = *game.timedOffers.check().at(0).offer;
        EXPECT_EQ(first.offerType, OfferType::TU);
        EXPECT_EQ(first.tier, 1);
        game.timedOffers.finish(first.item, false);
        game.calendar.advance(longest(game, "skipWait") + 1);
        // Set once more after the wait, so that the second offer is chosen for this payer whatever
        // the passing days did to his type.
        game.data.setPayType(payer);
        const TimedOffer& next = *game.timedOffers.check().at(0).offer;
        EXPECT_EQ(next.offerType, expected) << nameOf(payer) << next.item;
        EXPECT_GE(next.tier, leastTier) << next.item;
    }
}

// ---- sales from a server

const char* const VALID_SALE = R"({"name": "../../save", "item": "com.tavrune.starterkit1",
    "time": 1780318800, "text": "Hello", "cards": ["G100", "G100", "Ninja"]})";

TEST(CloudSales, OnlyValidOnesAreKept) {
    TestGame game;
    // First come wrong shapes, then times that are no number, too large, too far ahead or past,
    // and at last contents that can't be sold. The time 1880318800 is 100000000 seconds, about
    // 1157 days, after the one in the valid sale.
    const char* broken[] = {
        R"({})",
        R"(7)",
        R"([3, null, {"name": 5}])",
        R"({"name": "a", "item": "b", "time": "soon", "cards": ["Ninja"]})",
        R"({"name": "a", "item": "b", "time": 1e300, "cards": ["Ninja"]})",
        R"({"name": "a", "item": "b", "time": 1880318800, "cards": ["Ninja"]})",
        R"({"name": "late", "item": "b", "time": 1780000000, "cards": ["Ninja"]})",
        R"({"name": "a", "item": "b", "time": 1780318800, "cards": ["Nobody"]})",
        R"({"name": "a", "item": "b", "time": 1780318800, "heros": ["Hero1"]})",
        R"({"name": "a", "item": "b", "time": 1780318800, "heros": ["Hero99"]})",
        R"({"name": "a", "item": "b", "time": 1780318800,
            "cards": ["Ninja", "Elf", "Knight", "Healer", "Shaman"]})",
    };
    for (const char* text : broken) {
        game.cloudSales.addThisSales(Record::parse(text));
        EXPECT_TRUE(game.cloudSales.checkSale().empty()) << text;
    }
    game.cloudSales.addThisSales(
        Record::parse(std::string("[") + VALID_SALE + "," + VALID_SALE + "]"));
    // The same sale arrives twice in one list and is kept once.
    EXPECT_EQ(game.cloudSales.checkSale().size(), 1U);
}

TEST(CloudSales, AreSavedUnchangedAndReadFromOlderSaves) {
    // The first has a number as its id and a member that the game doesn't know; the second has a
    // text as its id and empty members. Both must come out of the save just as they went in.
    const char* const SALES[]{
        R"({"name": "a", "id": 7, "item": "b", "time": 1780318800, "cards": ["Ninja"],
            "later": [1, 2.5, true, null, {"a": {}}]})",
        R"({"name": "a", "id": "7", "item": "b", "time": 1780318800, "text": "", "image": "",
            "hero": "", "sale": 0.0, "cards": ["Ninja"], "heros": []})"};
    for (const std::string text : SALES) {
        TestGame game;
        game.cloudSales.addThisSales(Record::parse(text));
        const nlohmann::json saved = game.saves.getDataToSave();
        EXPECT_EQ(saved["save"]["cloudSales"], nlohmann::json::parse("[" + text + "]"));
        ASSERT_TRUE(game.saves.loadThisData(saved));
        // A number and a text give the same id when read, though the save keeps the form that was
        // sent.
        EXPECT_EQ(game.cloudSales.checkSale().at(0).id, "7");
        EXPECT_EQ(game.saves.getDataToSave(), saved);
    }
    TestGame game;
    // The 63 nested arrays lie inside the sale, the list of sales, the save and the record, which
    // makes 67 levels. The saver must still be able to read its own output.
    const std::string deep = std::string(63, '[') + std::string(63, ']');
    game.cloudSales.addThisSales(
        Record::parse(std::string(SALES[0]).insert(1, R"("deep": )" + deep + ",")));
    EXPECT_TRUE(game.saves.saver.getData(game.saves.getDataToSave().dump()));
}

TEST(CloudSales, ASaleWithANewEndReplacesTheOldOneAndAPurchaseEndsIt) {
    TestGame game;
    // Sends the valid sale under its usual name with another end and text, and returns what is on
    // sale afterwards. The old members are removed before the new ones are added.
    const auto send = [&game](const std::string& text, Seconds time) {
        const Record sale = Record::parse(VALID_SALE);
        game.cloudSales.addThisSales(sale.without("time")
                                         .with("time", static_cast<double>(time))
                                         .without("text")
                                         .with("text", text));
        return game.cloudSales.checkSale();
    };
    EXPECT_EQ(send("first", TEST_TIME + HOUR).at(0).text, "first");
    // The end is unchanged, so this counts as the sale already known and its new text is ignored.
    EXPECT_EQ(send("second", TEST_TIME + HOUR).at(0).text, "first");
    // An end that has already come takes the sale back. A later end, as in the next step, starts
    // it again.
    EXPECT_TRUE(send("taken back", TEST_TIME).empty());
    EXPECT_EQ(send("third", TEST_TIME + DAY).at(0).text, "third");
    ASSERT_TRUE(game.saves.loadThisData(game.saves.getDataToSave()));
    const CloudSale sale = game.cloudSales.checkSale().at(0);
    EXPECT_EQ(sale.time, TEST_TIME + DAY);

    // Now the sale's end lies 301 days ahead, and it isn't shown.
    game.calendar.advance(-300 * DAY);
    EXPECT_TRUE(game.cloudSales.checkSale().empty());
    game.calendar.advance(300 * DAY);
    game.data.updatePayTypeByItem(sale.item);
    EXPECT_TRUE(game.cloudSales.checkSale().empty());
}

// ---- sales that events begin

TEST(EventSales, BeginOnceForTheirTargetPlayers) {
    TestGame game;
    const auto sale = [&game](std::string_view name) -> const EventSale& {
        return *std::ranges::find(game.eventSales.all(), name, &EventSale::name);
    };
    const EventSale& forUlf = sale("redheroboosterpacknohero");
    const EventSale& withUlf = sale("redherostarterpack");
    const EventSale& withUlfToo = sale("redheroboosterpack");
    // This sale is for players who have Hero2, and the other two are for those who don't. When the
    // hero joins at the end of the test, the answers swap.
    EXPECT_FALSE(game.eventSales.isDue(forUlf));
    ASSERT_TRUE(game.eventSales.isDue(withUlf));
    // Passed where no running sale may be ended by the new one.
    const auto nobody = [](const EventSale& other) { ADD_FAILURE() << other.name; };
    const Seconds end = game.eventSales.start(withUlf, nobody);
    EXPECT_FALSE(game.eventSales.isDue(withUlf));
    EXPECT_TRUE(game.notifications.notificationsData().contains(withUlf.name));

    std::vector<std::string> ended;
    game.eventSales.start(withUlfToo, [&](const EventSale& it) { ended.push_back(it.name); });
    // The two sales exclude each other: starting the second ends the first, reports it through the
    // callback and removes its notification.
    EXPECT_EQ(ended, std::vector{withUlf.name});
    EXPECT_FALSE(game.notifications.notificationsData().contains(withUlf.name));
    EXPECT_FALSE(game.eventSales.isOnSale(withUlf));
    EXPECT_FALSE(game.eventSales.isDue(withUlf)) << "an ended sale doesn't begin again";

    // The end is that of the first sale. The second began at the same moment and has run out by
    // now too.
    game.calendar.advance(end - game.data.getTime());
    ASSERT_EQ(game.eventSales.check().size(), 1U);  // it is shown one last time
    EXPECT_TRUE(game.eventSales.check().empty());
    game.heroes.addHeroByName("Hero2");
    EXPECT_TRUE(game.eventSales.isDue(forUlf));
    EXPECT_FALSE(game.eventSales.isDue(withUlfToo));
}

}  // namespace
}  // namespace ravel
