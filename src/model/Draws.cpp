#include "model/Draws.h"

#include <algorithm>

#include "model/Game.h"
#include "model/cards/CardDefinitions.h"
#include "model/cards/CardManager.h"
#include "model/heroes/Equipment.h"

namespace ravel {

bool isOfUse(const Game& game, const std::string& card) {
    const CardDefinition* data = game.cardDefinitions.find(card);
    if (!data || data->cardType != CardKind::Item) return true;
    if (!isWearable(game, {card, CardKind::Item})) return false;
    const bool isOneEnough = data->maxLevel == 1 && game.cardDefinitions.item(card).hero;
    return !isOneEnough || std::ranges::count(game.cards.getMyCards(), card, &Card::name) == 0;
}

std::vector<std::string> drawable(const Game& game, std::vector<std::string> cards) {
    const auto useless = std::ranges::stable_partition(
        cards, [&game](const std::string& card) { return isOfUse(game, card); });
    if (useless.begin() != cards.begin()) cards.erase(useless.begin(), useless.end());
    return cards;
}

Draw getCardsByArray(Game& game, const std::vector<std::string>& cards, int count) {
    Draw draw{drawable(game, cards)};
    draw.isRandom = count != std::ssize(draw.names);
    if (draw.isRandom) {
        game.random.shuffle(draw.names);
        draw.names.resize(std::clamp(count, 0, static_cast<int>(draw.names.size())));
    }
    return draw;
}

std::vector<std::string> getCardsLikeThis(Game& game, const std::vector<std::string>& cards,
                                          int count) {
    const std::vector<std::string> all = drawable(game, cards);
    std::vector<std::string> names;
    for (; count > 0 && !all.empty(); --count) names.push_back(game.random.pick(all));
    return names;
}

}  // namespace ravel
