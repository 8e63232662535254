/*
 * Picks the product that removes ads and decides at which returns to the map it is offered; one
 * test group gets its own product and a fixed rhythm, the others a product from the split tests
 * and a random draw.
 */
#include "model/shop/NoAdsOffer.h"

#include "model/Game.h"
#include "model/SplitSetter.h"
#include "model/map/LevelsManager.h"
#include "model/shop/Products.h"
#include "model/shop/Purchase.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

constexpr const char* PLAIN = "com.tavrune.noads";
constexpr const char* WITH_GEMS = "com.tavrune.noads_bonus";

bool isBonusTest(const Game& game) { return game.data.isMarked("IT_1_TEST", "TEST_B"); }

}  // namespace

NoAdsOffer noAdsOffer(const Game& game) {
    if (isBonusTest(game)) return {WITH_GEMS, game.products.product(WITH_GEMS).gems};
    return {game.splitTests.productId(PLAIN), game.products.product(PLAIN).gems};
}

bool drawNoAdsOffer(Game& game) {
    if (!isBonusTest(game)) return game.random.real() < 0.3;
    if (!game.levels.isConditionMet("noAdsOffer")) return false;
    int& returns = game.shared<Interstitials>().returns;
    // The count is tested before it grows, so the returns 0, 3 and 6 bring the offer. A return at
    // which the condition isn't met doesn't count.
    const bool isOffered = returns % 3 == 0;
    ++returns;
    return isOffered;
}

void giveNoAdsBonus(Game& game, const NoAdsOffer& offer) {
    if (offer.gems > 0) giveBoughtGems(game, offer.item, offer.gems, "NO_ADS_MENU");
}

}  // namespace ravel
