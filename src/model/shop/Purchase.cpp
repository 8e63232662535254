/*
 * Grants what a bought product contains and describes the payment for analytics. `giveContentById`
 * looks the product up and hands its gems, cards and pass to one helper each, all inside one
 * `SaveScope`. Gems travel as observer events, while cards go to the card manager and back to the
 * caller.
 */
#include "model/shop/Purchase.h"

#include "model/Draws.h"
#include "model/Game.h"
#include "model/cards/CardManager.h"
#include "model/cards/CardTypes.h"
#include "model/map/LevelsManager.h"
#include "model/shop/PassManager.h"
#include "model/shop/Products.h"
#include "services/Utils.h"
#include "services/analytics/DataSender.h"
#include "services/events/CardEvents.h"
#include "services/saves/LoadSave.h"
#include "services/sound/SoundManager.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

void givePass(Game& game, const std::string& pass) {
    // If the pass has ended, `add` first pays its uncollected days, so this can dispatch gems too.
    game.passes.add(pass);
    const std::optional<std::string>& place = game.passes.data(pass).node;
    if (!place) return;
    game.levels.addLevel(*place);
    game.observer.dispatchEvent(VIP_PASS_BUY_EVENT);
}

}  // namespace

Facts factsOfPayment(const Game& game, const std::string& product) {
    Facts facts{{"currency", game.data.currency}, {"item", product}};
    // Without a known price the amount is left out, not sent as 0.
    const auto price = game.data.prices.find(product);
    if (price != game.data.prices.end()) facts.push_back({"amount", numberText(price->second)});
    return facts;
}

int gemsIn(const Game& game, const std::string& product) {
    const Product& content = game.products.product(product);
    if (content.pass.empty()) return content.gems;
    const int days = game.passes.data(content.pass).days;
    // Counts the whole length of the pass: 100 gems at once and 10 a day for 30 days make 400.
    // `giveContentById` pays only the 100, and `giveThisPass` the rest.
    return content.gems + game.passes.getGemsCount(content.pass, days);
}

std::vector<CardRecord> giveContentById(Game& game, const std::string& product) {
    if (product.empty()) {
        game.log.info("BuyMenu Error. itemName = nil");
        return {};
    }
    // Opened before the first grant, because adding gems saves the game by itself.
    const SaveScope oneSave(game.saves);
    const Product& content = game.products.product(product);
    std::vector<CardRecord> cards;
    if (content.gems > 0) giveBoughtGems(game, product, content.gems);
    if (!content.cards.empty()) cards = givePackCards(game, content.cards);
    if (!content.pass.empty()) givePass(game, content.pass);
    game.saves.save();
    return cards;
}

void giveBoughtGems(Game& game, const std::string& product, int gems, std::string_view placement) {
    game.observer.dispatchEvent(ADD_GEM, gems);
    // Sent in addition to `ADD_GEM`, which the daily gems of a pass use as well.
    game.observer.dispatchEvent(BUY_GEMS, gems);
    Facts facts = factsOfPayment(game, product);
    facts.insert(facts.end(), {{"HardValue", gems}, {"Placement", std::string(placement)}});
    game.analytics.send(DataSender::HARD_PACK, facts);
}

std::vector<CardRecord> givePackCards(Game& game, const std::string& pack) {
    std::vector<CardRecord> cards;
    for (const auto& [deck, count] : game.products.pack(pack).packData) {
        const Deck names = getCardsLikeThis(game, game.cardTypes.getDeck(deck), count);
        for (CardRecord& card : game.cardTypes.getCards(names)) cards.push_back(std::move(card));
    }
    // The cards of all shares are collected first and granted in one call.
    game.cards.grantCards(cards);
    game.sounds.playSound("ui_set_buy");
    game.observer.dispatchEvent(BUY_CARDS);
    return cards;
}

}  // namespace ravel
