/*
 * Draws the cards for prizes and chests, and works out what a window can tell about a chest
 * beforehand. A chest card is drawn in two steps, first its rarity and then a card from the deck
 * of that rarity. `readChances` rejects shares that don't add up to 1, and the drawing relies on
 * this.
 */
#include "model/cards/Prizes.h"

#include "model/Draws.h"
#include "model/Game.h"
#include "model/cards/CardDefinitions.h"
#include "model/cards/CardTypes.h"

namespace ravel {
namespace {

/// The window of a chest only lists cards that are rarer than this.
constexpr int PLAIN_RARITIES = 3;
// Shares such as 0.1 have no exact binary form, so even a correct sum can miss 1 by a tiny amount.
constexpr double ROUNDING_ERROR = 1e-6;

// Subtracts one share after the other until the drawn number falls below 0. With the shares 0.7,
// 0.2 and 0.1, a drawn 0.75 leaves 0.05 and then -0.15, so the second rarity is chosen. `odds`
// must not be empty.
const std::string& drawRarity(Random& random, const Odds& odds) {
    double remaining = random.real();
    for (const RarityShare& share : odds) {
        remaining -= share.share;
        if (remaining < 0) return share.rarity;
    }
    // Only reached because of rounding errors.
    return odds.back().rarity;
}

}  // namespace

std::vector<CardRecord> drawPrizes(Game& game, const Prizes& prizes) {
    std::vector<CardRecord> cards;
    for (const PrizeSample& prize : samplePrizes(game, prizes)) cards.push_back(prize.card);
    return cards;
}

std::vector<CardRecord> drawChest(Game& game, const PrizeChest& chest) {
    std::vector<CardRecord> cards;
    for (const Odds& odds : chest.cards) {
        const Deck& deck = game.cardTypes.getDeck(drawRarity(game.random, odds));
        cards.push_back(game.cardTypes.getCardByName(getCardByArray(game, deck).names.front()));
    }
    return cards;
}

std::vector<Odds> readChances(const Record& cards, const CardTypes& types) {
    std::vector<Odds> chances;
    for (const Record& card : cards.items()) {
        Odds& odds = chances.emplace_back();
        double sum = 0;
        for (const auto& [rarity, share] : card.members()) {
            if (!types.hasDeck(rarity)) share.fail("there is no such rarity");
            odds.push_back({rarity, share.as<double>()});
            sum += odds.back().share;
        }
        // This also rejects a card without any shares, as its sum is 0. Other functions can
        // therefore use the first or last share without checking.
        if (std::abs(sum - 1) > ROUNDING_ERROR) card.fail("the shares must add up to 1");
    }
    return chances;
}

ChestContents contentsOf(const Game& game, const PrizeChest& chest) {
    const auto isMixed = [](const Odds& odds) { return odds.size() > 1; };
    const auto firstMixed = std::ranges::find_if(chest.cards, isMixed);
    // If each card has just one possible rarity, the first card is shown instead. The chest must
    // contain at least one card.
    const Odds& shownOdds = firstMixed == chest.cards.end() ? chest.cards.front() : *firstMixed;
    ChestContents contents;
    for (int rarity = 1; rarity <= RARITY_COUNT; ++rarity) {
        const std::string& name = game.cardTypes.rarityName(rarity);
        const auto share = std::ranges::find(shownOdds, name, &RarityShare::rarity);
        // Because the loop goes by the number of the rarity, the chances come out in that order,
        // whatever their order in the data.
        if (share != shownOdds.end()) contents.chances.push_back(*share);

        // Only cards with a single possible rarity count. Two cards that are surely of a rarity
        // and a third that may be of it give 2.
        const auto sureCount = std::ranges::count_if(chest.cards, [&](const Odds& odds) {
            return !isMixed(odds) && odds.front().rarity == name;
        });
        if (sureCount > 0) contents.sure.emplace_back(name, static_cast<int>(sureCount));

        const bool canContain = std::ranges::any_of(chest.cards, [&](const Odds& odds) {
            return std::ranges::count(odds, name, &RarityShare::rarity) > 0;
        });
        // If the chest can also contain a higher rarity, its cards replace these.
        if (canContain && rarity > PLAIN_RARITIES)
            contents.bestCards = drawable(game, game.cardTypes.getDeck(name));
    }
    return contents;
}

std::vector<PrizeSample> samplePrizes(Game& game, const Prizes& prizes) {
    std::vector<PrizeSample> samples;
    for (const Prize& prize : prizes) {
        const Draw draw = getCardByArray(game, prize);
        samples.push_back(
            {.card = game.cardTypes.getCardByName(draw.names.front()), .isSecret = draw.isRandom});
    }
    return samples;
}

}  // namespace ravel
