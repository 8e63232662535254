/*
 * Filters a list of card names down to those of use to the player, then draws from the rest with
 * the game's random numbers, either without putting entries back or with repeats.
 */
#include "model/Draws.h"

#include <algorithm>

#include "model/Game.h"
#include "model/cards/CardDefinitions.h"
#include "model/cards/CardManager.h"
#include "model/heroes/Equipment.h"

namespace ravel {

bool isOfUse(const Game& game, const std::string& card) {
    const CardDefinition* data = game.cardDefinitions.find(card);
    // A name missing from the catalogue counts as of use, as does a card that isn't an item.
    if (!data || data->cardType != CardKind::Item) return true;
    if (!isWearable(game, {card, CardKind::Item})) return false;
    const bool canBeMerged = data->maxLevel > 1;
    const bool suitsAnyHero = !game.cardDefinitions.item(card).hero;
    if (canBeMerged || suitsAnyHero) return true;
    const bool isOwned = std::ranges::count(game.cards.getMyCards(), card, &Card::name) > 0;
    return !isOwned;
}

std::vector<std::string> drawable(const Game& game, std::vector<std::string> cards) {
    const auto useless = std::ranges::stable_partition(
        cards, [&game](const std::string& card) { return isOfUse(game, card); });
    // If this is false, the list stays whole, so the result is empty only for an empty list.
    const bool isAnyOfUse = useless.begin() != cards.begin();
    if (isAnyOfUse) cards.erase(useless.begin(), useless.end());
    return cards;
}

Draw getCardsByArray(Game& game, const std::vector<std::string>& cards, int count) {
    Draw draw{drawable(game, cards)};
    const int available = static_cast<int>(draw.names.size());
    // The count is compared after filtering: 3 cards from a list of 4 with one useless entry are
    // returned unshuffled.
    if (count == available) return draw;
    draw.isRandom = true;
    game.random.shuffle(draw.names);
    // A negative count gives no cards, and 5 out of 3 gives 3.
    draw.names.resize(std::clamp(count, 0, available));
    return draw;
}

std::vector<std::string> getCardsLikeThis(Game& game, const std::vector<std::string>& cards,
                                          int count) {
    const std::vector<std::string> all = drawable(game, cards);
    // There must be at least one entry to pick from.
    if (all.empty()) return {};
    std::vector<std::string> names;
    for (int i = 0; i < count; ++i) names.push_back(game.random.pick(all));
    return names;
}

}  // namespace ravel
