/*
 * Fills a window with the contents of a shop entry's pack: one sample card for each rarity
 * present, the total, the goods and a buy button. The shorter constructor looks the pack up by the
 * entry's name and delegates to the longer one, which adds the parts to `body`. Whether the entry
 * has an info text decides the title as well as the height and scale of the cards. The purchase
 * itself is left to the callback, which the button runs after closing the window.
 */
#include "screens/shop/PackInfo.h"

#include "model/cards/CardDefinitions.h"
#include "model/cards/CardTypes.h"
#include "model/shop/Purchase.h"
#include "services/Localization.h"
#include "services/outside/Store.h"
#include "ui/CardModel.h"
#include "ui/Edges.h"
#include "ui/GemCounter.h"
#include "ui/Pay.h"

namespace ravel {
namespace {

// Positions count from the middle of the window, with y growing downwards, so heights run from
// -300 to 300.
constexpr Vec2 SIZE{900, 600};
constexpr float CARDS_Y = -74;
constexpr float CARD_STEP = 130;
/// Position and scale of the cards if there is no text above them.
constexpr float ALONE_Y = -110;
constexpr float ALONE_SCALE = 1.3F;
constexpr float FOOT_Y = 204;

// An entry without an info text gets a general heading instead of its own title.
std::string titleOf(Game& game, const ShopEntry& entry) {
    return game.texts.getText(entry.info_text.empty() ? "pack_info_drop_chance" : entry.title);
}

}  // namespace

PackInfo::PackInfo(Game& game, const ShopEntry& entry, Callback buy)
    : PackInfo(game, entry, game.products.pack(entry.pack), std::move(buy)) {}

PackInfo::PackInfo(Game& game, const ShopEntry& entry, const CardPack& pack, Callback buy)
    : Window(game, SIZE, titleOf(game, entry), {.backdrop = 300, .sounds = SILENT}),
      tips_(game, scope, add<Group>()) {
    name = "pack info";
    const bool hasDescription = !entry.info_text.empty();
    addCards(pack, hasDescription);
    Localization& texts = game.texts;
    if (hasDescription) {
        body->addAt<Text>({0, -206}, texts.getText(entry.info_text),
                          texts.brown(23).wrapped(700).evened().fitted(700, 70));
    }
    const std::string total =
        texts.getText("chestInfoTC") + " " + std::to_string(pack.cardsCountNum());
    body->addAt<Text>({0, 76}, total, texts.brown(28, Face::Title).fitted(500));
    addGoods(entry);
    addBuyButton(entry, std::move(buy));
    addCloseButton();
    closeOnTouchBeside(Beside::Lifted, 100);
    addCorner(game, *this)->addAt<GemCounter>(Counter::GEMS_PLACE, game);
}

// Works in two passes, because the first x depends on how many rarities are shown. Index 0 of
// `counts` stands for rarity 1.
void PackInfo::addCards(const CardPack& pack, bool isBelowText) {
    std::array<int, RARITY_COUNT> counts{};
    for (const auto& [deck, count] : pack.packData) {
        // The name of each deck begins with the name of its rarity.
        for (int rarity = 1; rarity <= std::ssize(counts); ++rarity) {
            // Several decks may add to one rarity. No rarity's name may begin with another's, or a
            // deck would be counted for both.
            if (deck.starts_with(game.cardTypes.rarityName(rarity))) counts[rarity - 1] += count;
        }
    }
    const auto shownCount = std::ranges::count_if(counts, [](int count) { return count > 0; });
    const float scale = isBelowText ? 1 : ALONE_SCALE;
    const float y = isBelowText ? CARDS_Y : ALONE_Y;
    // Centres the row: three rarities start at -130 * 2 / 2 = -130 and go on at 0 and 130. If no
    // rarity is shown, the value isn't used.
    float x = -CARD_STEP * static_cast<float>(shownCount - 1) / 2;
    for (int rarity = 1; rarity <= std::ssize(counts); ++rarity) {
        const int count = counts[rarity - 1];
        if (count == 0) continue;
        const auto card = body->addAt<CardModel>({x, y}, game, rarity);
        x += CARD_STEP;
        // The strip and the number are children of the card, so they grow with it. The step
        // between cards stays the same at both scales.
        card->setScale(scale);
        tips_.explain(*card, game.texts.getText(game.cardTypes.rarityName(rarity)), 50);
        card->addAt<Panel>({0, 80}, game.pictures.get("strip-red"), Vec2{96, 0});
        card->addAt<Text>({0, 80}, std::to_string(count), game.texts.light(24, Face::Counter));
    }
}

void PackInfo::addGoods(const ShopEntry& entry) {
    const auto show = [this](const std::string& image, Vec2 position) {
        body->addAt<Image>(position, game.pictures.get("mapMenu/buyMenu/" + image));
    };
    show(entry.cardsImage, {300, FOOT_Y - 34});
    if (!entry.gemsImage.empty()) {
        show(entry.gemsImage, {-300, FOOT_Y - 54});
        const Vec2 count{-300, FOOT_Y + 18};
        // The number of gems comes from the store item, not from the pack.
        const int gems = gemsIn(game, entry.item);
        body->addAt<Panel>(count, game.pictures.get("strip-red"), Vec2{130, 0});
        body->addAt<Text>(count, std::to_string(gems), game.texts.light(24, Face::Counter));
    }
    if (entry.once.empty()) return;
    body->addAt<Panel>({0, 126}, game.pictures.get("strip-red"), Vec2{420, 0});
    body->addAt<Text>({0, 126}, game.texts.getText("only_one_evelable"),
                      game.texts.light(20).fitted(350));
}

void PackInfo::addBuyButton(const ShopEntry& entry, Callback buy) {
    // An entry with an item is sold for money at the store's price. Without one, the price in gems
    // is taken from the pack named by the entry, even if the window shows another pack.
    const bool costsMoney = !entry.item.empty();
    const Caption caption = costsMoney ? moneyPrice(game.store.priceText(entry.item))
                                       : gemPrice(game.products.pack(entry.pack).packGemsCost);
    const auto closeAndBuy = [this, buy = std::move(buy)] {
        close();
        buy();
    };
    const auto button =
        body->addAt<BtnNew>({0, FOOT_Y}, game, caption, whileOpen.whileActive(closeAndBuy));
    button->name = "buy";
    // The item is copied into the callback, because `entry` is a reference that need not outlive
    // this call.
    if (costsMoney)
        greyWhileOrdered(game, scope, button, [item = entry.item] { return orderOf(item); });
    if (!entry.once.empty()) closeOnceBought(*this, entry.once);
}

}  // namespace ravel
