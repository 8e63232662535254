/*
 * Makes a purchase in each of four shop categories while the input is repeated every frame, and
 * looks after each frame at what a restart would find in the save. That must be either the wealth
 * before the purchase or one single wealth after it, so nothing is saved half done or twice. At
 * the end the gain is compared with the product tables, and the running game with the save.
 */
#include "model/shop/PassManager.h"
#include "model/shop/Products.h"
#include "screens/shop/BuyMenu.h"
#include "services/events/CardEvents.h"
#include "support/Impatience.h"

namespace ravel {
namespace {

struct Sale {
    ShopCategory category;
    const char* goods;
};

struct Shopping : Impatience, testing::WithParamInterface<Sale> {
    /// How many gems and cards the purchase brings. A price in gems is subtracted.
    std::pair<int, int> gemsAndCards() const {
        const auto& [category, goods] = GetParam();
        // Here the goods name a pack paid for in gems: 5 cards for 100 gems give {-100, 5}. Other
        // goods are products, whose cards, if they have any, come from a pack named by the
        // product.
        if (category == CATEGORY_CARD) {
            const CardPack& pack = game.products.pack(goods);
            return {-pack.packGemsCost, pack.cardsCountNum()};
        }
        const Product& product = game.products.product(goods);
        const bool hasCards = !product.cards.empty();
        return {product.gems, hasCards ? game.products.pack(product.cards).cardsCountNum() : 0};
    }
};

TEST_P(Shopping, GivesEverythingOnceForOnePriceWheneverTheProgramEnds) {
    game.observer.dispatchEvent(ADD_GEM, 2500);  // enough for two packs
    // Without this save, a restart ahead of the purchase would differ from `before` and be taken
    // for its result.
    game.saves.save();
    const Wealth before(game);
    afterRestart();
    game.stage.add<BuyMenu>(game, GetParam().category);
    // A purchase for money is saved twice: when it is ordered, and when it is paid.
    const int mostSaves = GetParam().category == CATEGORY_CARD ? 1 : 2;
    std::optional<Wealth> after;
    for (int frame = 0; frame < 120; ++frame) {
        hammer({GetParam().goods, "buy now"});
        if (frame == 60) game.stage.key({Key::Name::Back, true});
        const int lastSave = lastSaveNumber;
        const auto found = afterRestart();
        EXPECT_LE(lastSaveNumber - lastSave, mostSaves) << "the program may end between two saves";
        if (!found || *found == before) continue;
        // The first changed wealth is the measure for the later frames, so a second payout or a
        // late part of the first one fails.
        if (!after) after = found;
        EXPECT_EQ(*found, *after) << frame;
    }
    ASSERT_TRUE(after);
    const auto [gems, cards] = gemsAndCards();
    EXPECT_EQ(after->gems - before.gems, gems);
    EXPECT_EQ(after->cards - before.cards, cards);
    EXPECT_EQ(Wealth(game), *after);
}

INSTANTIATE_TEST_SUITE_P(, Shopping,
                         testing::Values(Sale{CATEGORY_ITEMS, "com.tavrune.battlepass_lite"},
                                         Sale{CATEGORY_PACKS, "com.tavrune.gems1pack1"},
                                         Sale{CATEGORY_GEMS, "com.tavrune.2gems"},
                                         Sale{CATEGORY_CARD, "TYPE_PACK_2"}));

}  // namespace
}  // namespace ravel
