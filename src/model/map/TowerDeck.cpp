/*
 * Counts the open deck places, carries the last deck over to a level, and lists the cards that
 * aren't in it. `fitDeck` replaces the player's deck, while the other functions just read.
 * `isCardLocked` applies the level's rules for both lists.
 */
#include "model/map/TowerDeck.h"

#include <algorithm>

#include "model/Game.h"
#include "model/cards/CardDefinitions.h"
#include "model/cards/CardManager.h"
#include "model/levels/LevelRules.h"
#include "model/map/LevelsManager.h"
#include "model/map/MapDefinitions.h"

namespace ravel {

int openDeckPlaces(const Game& game) {
    const auto hasStars = [stars = game.levels.getStars()](int needed) { return stars >= needed; };
    const std::vector<int>& starsNeeded = game.levels.definitions.world().SLOTS_STARS_OPEN;
    // Each place has its own number of stars: with 0, 5 and 20 needed, 12 stars open 2 places.
    return static_cast<int>(std::ranges::count_if(starsNeeded, hasStars));
}

bool isCardLocked(const Game& game, const LevelRules& rules, const Card& card) {
    return rules.refusesTower(card.name, game.cardDefinitions.getCardData(card).unitType);
}

void fitDeck(Game& game, const LevelRules& rules) {
    std::vector<Card> deck;
    // Compares copies, so two equal cards stay in the deck only if the player owns two.
    const auto hasAnother = [&](const Card& card) {
        return std::ranges::count(game.cards.cards(), card) > std::ranges::count(deck, card);
    };
    for (Card card : game.cards.towerTypes()) {
        if (isCardLocked(game, rules, card)) continue;
        const bool mayBeMerged = !hasAnother(card);
        // If no copy of a level 2 card is left, level 3 is tried. If that is missing too, the card
        // is dropped.
        if (mayBeMerged) ++card.level;
        if (hasAnother(card)) deck.push_back(std::move(card));
    }
    const auto places = static_cast<std::size_t>(openDeckPlaces(game));
    if (deck.size() > places) deck.resize(places);
    game.cards.setTowerCards(std::move(deck));
}

std::vector<Card> cardsBesideDeck(const Game& game, const LevelRules& rules) {
    std::vector<Card> best = game.cards.getBestTowers();
    std::erase_if(best, [&game](const Card& card) { return game.cards.isTowerCard(card); });
    const auto isAllowed = [&](const Card& card) { return !isCardLocked(game, rules, card); };
    const auto lockedCards = std::ranges::stable_partition(best, isAllowed);
    // Reverses just the allowed cards: A, B, C with B locked becomes C, A, B.
    std::reverse(best.begin(), lockedCards.begin());
    return best;
}

}  // namespace ravel
