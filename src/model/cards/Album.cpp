/*
 * Sorts its own copy of the cards by a tuple, whose parts are compared from left to right until
 * two differ.
 */
#include "model/cards/Album.h"

#include <tuple>

#include "model/cards/CardDefinitions.h"

namespace ravel {

std::vector<Card> sortCardsByType(const CardDefinitions& definitions, std::vector<Card> cards) {
    const auto order = [&definitions](const Card& card) {
        const CardDefinition& definition = definitions.getCardData(card);
        const bool isItem = card.type == CardKind::Item;
        // `item` throws for cards of other kinds, so these get an empty place. The negated level
        // puts level 5 before level 3.
        return std::tuple(
            card.type,
            isItem ? std::string_view(definitions.item(card.name).place) : std::string_view(),
            definition.unitType, definition.rarity, std::string_view(card.name), -card.level);
    };
    std::ranges::stable_sort(cards, {}, order);
    return cards;
}

}  // namespace ravel
