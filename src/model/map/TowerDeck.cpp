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
    const int stars = game.levels.getStars();
    return static_cast<int>(std::ranges::count_if(game.levels.definitions.world().SLOTS_STARS_OPEN,
                                                  [stars](int needed) { return stars >= needed; }));
}

bool isCardLocked(const Game& game, const LevelRules& rules, const Card& card) {
    return rules.refusesTower(card.name, game.cardDefinitions.getCardData(card).unitType);
}

void fitDeck(Game& game, const LevelRules& rules) {
    std::vector<Card> deck;
    const auto isLeft = [&](const Card& card) {
        return std::ranges::count(game.cards.cards(), card) > std::ranges::count(deck, card);
    };
    for (Card card : game.cards.towerTypes()) {
        if (isCardLocked(game, rules, card)) continue;
        if (!isLeft(card)) ++card.level;
        if (isLeft(card)) deck.push_back(std::move(card));
    }
    const auto places = static_cast<std::size_t>(openDeckPlaces(game));
    if (deck.size() > places) deck.resize(places);
    game.cards.setTowerCards(std::move(deck));
}

std::vector<Card> cardsBesideDeck(const Game& game, const LevelRules& rules) {
    std::vector<Card> best = game.cards.getBestTowers();
    std::erase_if(best, [&game](const Card& card) { return game.cards.isTowerCard(card); });
    const auto locked = std::ranges::stable_partition(
        best, [&](const Card& card) { return !isCardLocked(game, rules, card); });
    std::reverse(best.begin(), locked.begin());
    return best;
}

}  // namespace ravel
