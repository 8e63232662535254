// Whatever is won or sold is of use to a new player, who has nobody but the first hero, and holds
// as much as is said of it. The numbers may change, but not these promises.
#include <nlohmann/json.hpp>

#include "model/cards/CardDefinitions.h"
#include "model/cards/CardTypes.h"
#include "model/heroes/Equipment.h"
#include "model/shop/Products.h"
#include "model/shop/Purchase.h"
#include "services/state/GameData.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

using Json = nlohmann::json;

struct Promises : testing::Test {
    Json data(const std::string& file) const {
        return Json::parse(readFile(game.folders.data + "/" + file).value());
    }

    /// Energy is lost on whoever has all of it.
    bool isOfUse(const std::string& name) const {
        const CardRecord record = game.cardTypes.getCardByName(name);
        if (const auto* thing = std::get_if<ThingCard>(&record))
            return thing->name != Currency::THING_ENERGY;
        const Card& card = std::get<Card>(record);
        return card.type != CardKind::Item || isWearable(game, card);
    }

    /// What nobody can forge, and only one hero wears, is no use a second time.
    bool isDrawn(const std::string& name) const {
        const CardDefinition* card = game.cardDefinitions.find(name);
        const bool isForOne = card && card->cardType == CardKind::Item && card->maxLevel == 1 &&
                              game.cardDefinitions.item(name).hero;
        return isOfUse(name) && !isForOne;
    }

    void checkPrizes(const Json& value, const std::string& key) const {
        if (value.contains("cards") && value["cards"].front().is_string()) {
            // A choice may hold gear for others if there is something to choose without it.
            const auto useless = std::ranges::count_if(
                value["cards"], [this](const std::string& name) { return !isOfUse(name); });
            EXPECT_GE(value.value("count", 2) - useless, 2) << value;
        } else if (value.is_structured()) {
            for (const auto& [name, member] : value.items())
                checkPrizes(member, value.is_array() ? key : name);
        } else if (key == "card" || key.ends_with("win") || key.ends_with("Win")) {
            const auto name = value.get<std::string>();
            EXPECT_TRUE(name.starts_with("deck:") || isOfUse(name)) << name;
        }
    }

    TestGame game;
};

TEST_F(Promises, PrizesAndWaresSuitWhoeverIsThereFromTheStart) {
    for (const std::string& file : listFiles(game.folders.data + "/map", ".json")) {
        SCOPED_TRACE(file);
        checkPrizes(data("map/" + file + ".json"), "");
    }
}

/// Packs, chests and the swap stall draw from them.
TEST_F(Promises, DecksHoldAllThatIsOfUseAndNothingElse) {
    for (const auto& [deck, names] : data("cards/decks.json")["decks"].items()) {
        for (const std::string name : names) EXPECT_TRUE(isDrawn(name)) << deck << ": " << name;
    }
    for (const Card& card : game.cardTypes.getAllCards()) {
        const int rarity = game.cardDefinitions.getCardData(card).rarity;
        const Deck& deck = game.cardTypes.getDeck(game.cardTypes.rarityName(rarity));
        EXPECT_EQ(std::ranges::count(deck, card.name), isDrawn(card.name) ? 1 : 0) << card.name;
    }
}

TEST_F(Promises, NoBundleClaimsToSaveMoreThanItDoes) {
    double perGem = 0;  // in the smallest bundle, which saves nothing
    for (const ShopEntry& bundle : game.products.tabs()[CATEGORY_GEMS].entries) {
        if (!bundle.item.empty())
            perGem = std::max(perGem, game.data.priceOf(bundle.item) / gemsIn(game, bundle.item));
    }
    for (const auto& tab : game.products.tabs()) {
        for (const ShopEntry& entry : tab.entries) {
            if (entry.sale == 0) continue;
            const int cards = entry.pack.empty() ? 0 : game.products.pack(entry.pack).packGemsCost;
            if (!entry.pack.empty() && cards == 0) continue;  // they have no price of their own
            const double singly = perGem * (gemsIn(game, entry.item) + cards);
            EXPECT_LE(game.data.priceOf(entry.item), singly * (1 - entry.sale)) << entry.item;
        }
    }
}

}  // namespace
}  // namespace ravel
