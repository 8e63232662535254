#include "model/cards/Prizes.h"

#include "model/cards/CardTypes.h"

namespace ravel {
namespace {

const std::string& drawRarity(Random& random, const Odds& odds) {
    double chance = random.real();
    for (const RarityShare& share : odds) {
        chance -= share.share;
        if (chance < 0) return share.rarity;
    }
    // What rounding has left over.
    return odds.back().rarity;
}

}  // namespace

std::vector<CardRecord> drawPrizes(Random& random, const CardTypes& types, const Prizes& prizes) {
    std::vector<CardRecord> cards;
    for (const PrizeSample& prize : samplePrizes(random, types, prizes))
        cards.push_back(prize.card);
    return cards;
}

std::vector<CardRecord> drawChest(Random& random, const CardTypes& types, const PrizeChest& chest) {
    std::vector<CardRecord> cards;
    for (const Odds& odds : chest.cards) {
        const Deck& deck = types.getDeck(drawRarity(random, odds));
        cards.push_back(types.getCardByName(random.pick(deck)));
    }
    return cards;
}

std::vector<PrizeSample> samplePrizes(Random& random, const CardTypes& types,
                                      const Prizes& prizes) {
    std::vector<PrizeSample> samples;
    for (const Prize& prize : prizes) {
        const Draw draw = getCardByArray(random, prize);
        samples.push_back({types.getCardByName(draw.names.front()), draw.isRandom});
    }
    return samples;
}

}  // namespace ravel
