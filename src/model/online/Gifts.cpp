/*
 * Looks up the cards that the server names and pays all known ones as a single reward.
 */
#include "model/online/Gifts.h"

#include "model/cards/CardTypes.h"
#include "model/cards/Reward.h"

namespace ravel {

std::vector<CardRecord> payGifts(Game& game, const std::vector<std::string>& names) {
    std::vector<CardRecord> cards;
    for (const std::string& name : names) {
        if (game.cardTypes.has(name)) {
            cards.push_back(game.cardTypes.getCardByName(name));
        } else {
            game.log.info("The server gives a card that is not known: " + name);
        }
    }
    // Without a known name no reward is paid. A name that is listed twice gives two cards.
    if (cards.empty()) return cards;
    return payReward(game, std::move(cards)).cards;
}

}  // namespace ravel
