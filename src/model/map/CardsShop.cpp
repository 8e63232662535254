/*
 * Works out what the shop offers from the wins and from `boughtCards`, which gets one entry for
 * each copy sold. `itemsOnSale` takes those copies out of what `getItems` returns, so nothing has
 * to be marked as sold in the shop's definition.
 */
#include "model/map/CardsShop.h"

#include "model/Draws.h"
#include "model/Game.h"
#include "model/cards/CardManager.h"
#include "model/cards/CardTypes.h"
#include "model/map/LevelsManager.h"
#include "services/analytics/DataSender.h"
#include "services/events/CardEvents.h"

namespace ravel {

using Items = std::vector<node::CardsShop::Item>;

Items getItems(const Game& game, const NodeData& shop) {
    Items items;
    for (const node::CardsShop::Item& item : shop.as<node::CardsShop>().items) {
        if (game.levels.isDone(item.after) && isOfUse(game, item.card)) items.push_back(item);
    }
    return items;
}

Items itemsOnSale(const Game& game, const NodeData& shop) {
    Items items = getItems(game, shop);
    // Rising prices make the search below find the cheapest copy first. With copies at 50 and 80
    // and one bought, the one at 50 goes and the one at 80 stays.
    std::ranges::stable_sort(items, {}, &node::CardsShop::Item::price);
    for (const std::string& bought : game.levels.getLevelData(shop.name)->boughtCards) {
        const auto item = std::ranges::find(items, bought, &node::CardsShop::Item::card);
        // A bought card may be missing here, because `getItems` leaves out cards that are of no
        // use.
        if (item != items.end()) items.erase(item);
    }
    std::ranges::reverse(items);
    return items;
}

void buyCard(Game& game, const NodeData& shop, const std::string& card) {
    game.levels.getLevelData(shop.name)->boughtCards.push_back(card);
    game.cards.addThis(game.cardTypes.getCardByName(card));
    game.observer.dispatchEvent(ADD_NEW_CARD);
    game.analytics.send(DataSender::CARDS_SHOP_BUY, {{"card", card}});
}

}  // namespace ravel
