/*
 * Finds the cards that the player may give away and swaps one of them for a random card of the
 * same rarity. `exchangeableCards` checks level and rarity, and `exchangeCard` relies on that: it
 * repeats only the check for the last tower.
 */
#include "model/cards/CardExchange.h"

#include <map>

#include "model/Draws.h"
#include "model/Game.h"
#include "model/cards/CardDefinitions.h"
#include "model/cards/CardManager.h"
#include "model/cards/CardTypes.h"
#include "services/events/CardEvents.h"
#include "services/saves/LoadSave.h"

namespace ravel {
namespace {

constexpr int HIGHEST_EXCHANGED_RARITY = 2;

/// Without a tower the player couldn't fight.
bool isLastTower(const Game& game, const Card& card) {
    return card.type == CardKind::Defender &&
           std::ranges::count(game.cards.cards(), CardKind::Defender, &Card::type) < 2;
}

}  // namespace

std::vector<Card> exchangeableCards(const Game& game) {
    std::map<std::string, std::vector<Card>> copiesByName;
    for (const Card& card : game.cards.cards()) {
        const int rarity = game.cardDefinitions.getCardData(card).rarity;
        if (card.level == 1 && rarity <= HIGHEST_EXCHANGED_RARITY && !isLastTower(game, card))
            copiesByName[card.name].push_back(card);
    }
    std::vector<Card> mergeable, others;
    // The map is sorted by name, and so are both lists. Three copies of a card with five levels
    // give one entry, but two copies of a card with a single level can't be merged and give two.
    for (const auto& [name, copies] : copiesByName) {
        const int maxLevel = game.cardDefinitions.getCardData(copies.front()).maxLevel;
        if (copies.size() > 1 && maxLevel > 1) {
            mergeable.push_back(copies.front());
        } else {
            others.insert(others.end(), copies.begin(), copies.end());
        }
    }
    std::vector<Card> cards = std::move(mergeable);
    cards.insert(cards.end(), others.begin(), others.end());
    return cards;
}

Card exchangeCard(Game& game, const Card& given) {
    if (isLastTower(game, given)) return given;
    const int rarity = game.cardDefinitions.getCardData(given).rarity;
    Deck candidates = game.cardTypes.getDeck(game.cardTypes.rarityName(rarity));
    std::erase_if(candidates, [&](const std::string& name) {
        return name == given.name || game.cards.isNew(name) || !isOfUse(game, name);
    });

    // If no candidate is left, the given card is removed and added again, so the event and the
    // save still happen.
    Card received = given;
    if (!candidates.empty())
        received = std::get<Card>(game.cardTypes.getCardByName(game.random.pick(candidates)));
    const SaveScope oneSave(game.saves);
    // Removing comes first: if it fails, the player keeps the card and gets no second one.
    if (!game.cards.removeThisCard(given)) return given;
    game.cards.addNewCard(received);
    game.observer.dispatchEvent(ADD_NEW_CARD);
    game.saves.save();
    return received;
}

}  // namespace ravel
