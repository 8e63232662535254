// Checks promises to the player that must hold whatever the numbers in data/ are. Even a new
// player, who has only the first hero, can use what he wins; gear for other heroes is only drawn
// once he has them. And the player saves as much as the shop claims.
#include <set>

#include "model/Draws.h"
#include "model/cards/CardDefinitions.h"
#include "model/cards/CardTypes.h"
#include "model/heroes/SetsManager.h"
#include "model/map/LevelsManager.h"
#include "model/map/MapDefinitions.h"
#include "model/shop/EventSales.h"
#include "model/shop/HeroOffersManager.h"
#include "model/shop/Purchase.h"
#include "services/state/GameData.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

struct Promises : testing::Test {
    Promises() {
        for (const NodeData& place : game.levels.definitions.all()) addPrizes(place);
    }

    void addPrizes(const std::vector<Prizes>& steps) {
        for (const Prizes& step : steps) {
            for (const Prize& prize : step) prizes.push_back({prize, 1});
        }
    }
    void addPrizes(const Combo& combo) {
        for (const auto& [wins, chest] : combo) {
            for (const Odds& odds : chest.cards) {
                for (const RarityShare& share : odds)
                    prizes.push_back({game.cardTypes.getDeck(share.rarity), 1});
            }
        }
    }
    void addPrizes(const NodeData& place) {
        addPrizes(place.win);
        if (const auto* level = std::get_if<node::Level>(&place.settings)) {
            for (const auto& mode : level->mods) addPrizes({mode.win});
        } else if (const auto* island = std::get_if<node::Island>(&place.settings)) {
            addPrizes(island->combo);
        } else if (const auto* gate = std::get_if<node::TimeEvent>(&place.settings)) {
            for (const auto& zone : gate->events) {
                addPrizes(zone.combo);
                prizes.insert(prizes.end(), zone.win.begin(), zone.win.end());
            }
        } else if (const auto* tournament = std::get_if<node::Tournament>(&place.settings)) {
            for (const auto& league : tournament->win) addPrizes(league);
        } else if (const auto* chest = std::get_if<node::AdsChest>(&place.settings)) {
            for (const std::string& card : chest->firstWin) prizes.push_back({{card}, 1});
        } else if (const auto* ladder = std::get_if<node::Ladder>(&place.settings)) {
            addPrizes(ladder->helpWin);
            for (const auto* choices : {&ladder->mainPrize, &ladder->helpMainPrize}) {
                for (const auto& [step, choice] : *choices) prizes.push_back(choice);
            }
        }
    }

    /// Expects at least `count` cards that a new player can use, and no energy, since that is lost
    /// if the player's energy is full.
    void expectUseful(const Deck& names, int count) const {
        const auto isEnergy = [this](const std::string& name) {
            const CardRecord record = game.cardTypes.getCardByName(name);
            const auto* thing = std::get_if<ThingCard>(&record);
            return thing && thing->name == Currency::THING_ENERGY;
        };
        EXPECT_TRUE(std::ranges::none_of(names, isEnergy)) << testing::PrintToString(names);
        const auto useful = std::ranges::count_if(
            names, [this](const std::string& name) { return isOfUse(game, name); });
        EXPECT_GE(useful, count) << testing::PrintToString(names);
    }

    TestGame game;
    /// All prizes of the map: the possible cards, and how many of them are given or offered for
    /// choice.
    std::vector<PrizeChoice> prizes;
};

TEST_F(Promises, PrizesAreOfUseToANewPlayer) {
    for (const auto& [cards, count] : prizes) expectUseful(cards, count);
}

/// Packs, quests and the outpost draw cards from these decks.
TEST_F(Promises, EveryDeckHasSomethingForANewPlayer) {
    const Record file = Record::load(game.folders.data + "/cards/decks.json");
    for (const char* kind : {"decks", "rarityDecks"}) {
        for (const auto& [deck, contents] : file[kind].members())
            expectUseful(game.cardTypes.getDeck(deck), 1);
    }
}

TEST_F(Promises, EveryCardOfTheAlbumCanBeWon) {
    std::set<std::string> won;
    for (const auto& [cards, count] : prizes) won.insert(cards.begin(), cards.end());
    for (const Card& card : game.cardTypes.getAllCards())
        EXPECT_TRUE(won.contains(card.name)) << card.name;
}

// ---- what the shop claims to save

/// Compares prices with those of the same contents bought one by one. Cards and heroes are worth as
/// many gems as data/shop/README.md says; the price of a gem is that of the smallest bundle.
struct PromisesOfTheShop : testing::Test {
    PromisesOfTheShop() {
        int fewest = std::numeric_limits<int>::max();
        for (const ShopEntry& bundle : game.products.tabs()[CATEGORY_GEMS].entries) {
            if (bundle.item.empty() || gemsIn(game, bundle.item) >= fewest) continue;
            fewest = gemsIn(game, bundle.item);
            perGem = game.data.priceOf(bundle.item) / fewest;
        }
    }

    int gemsFor(const std::string& card) const {
        const CardRecord record = game.cardTypes.getCardByName(card);
        if (const auto* thing = std::get_if<ThingCard>(&record))
            return thing->name == Currency::THING_GEM ? thing->count : 0;
        constexpr std::array BY_RARITY{60, 160, 300, 500, 900, 1500};
        const int rarity = game.cardDefinitions.getCardData(std::get<Card>(record)).rarity;
        return BY_RARITY.at(rarity - 1);
    }
    int gemsFor(const std::vector<CardPack::Share>& drawn) const {
        int gems = 0;
        for (const auto& [deck, count] : drawn)
            gems += count * gemsFor(game.cardTypes.getDeck(deck).front());
        return gems;
    }
    int gemsFor(const ShopEntry& entry) const {
        const int gems = gemsIn(game, entry.item);
        if (entry.pack.empty()) return gems;
        const CardPack& cards = game.products.pack(entry.pack);
        return gems + (cards.packGemsCost > 0 ? cards.packGemsCost : gemsFor(cards.packData));
    }
    int gemsFor(const Offer& offer) const {
        int gems = gemsFor(offer.grades);
        for (const std::string& card : offer.cards) gems += gemsFor(card);
        for (const std::string& hero : offer.heros) gems += game.heroSets.gemsForHero(hero);
        return gems;
    }

    void expectSaved(double claimed, const std::string& product, int gems) const {
        const double saved = 1 - game.data.priceOf(product) / (perGem * gems);
        constexpr double HALF_A_PERCENT = 0.005;  // the shop shows whole percents
        EXPECT_GE(saved + HALF_A_PERCENT, claimed) << product;
    }

    TestGame game;
    double perGem = 0;
};

TEST_F(PromisesOfTheShop, SaveAsMuchAsItClaims) {
    for (const Products::Tab& tab : game.products.tabs()) {
        for (const ShopEntry& entry : tab.entries)
            if (entry.sale > 0) expectSaved(entry.sale, entry.item, gemsFor(entry));
    }
    for (const TimedOffer& offer : game.timedOffers.offers())
        expectSaved(offer.sale, offer.item, gemsFor(offer));
    for (const EventSale& sale : game.eventSales.all())
        expectSaved(sale.sale, sale.item, gemsFor(sale));
}

}  // namespace
}  // namespace ravel
