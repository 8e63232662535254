/*
 * Draws a shop entry as one large button. The constructor adds the back, the title and then either
 * the goods or the two columns of a pass, followed by the price and a strip with the entry's
 * subtext. Later parts lie over earlier ones, so the order of the calls matters. It also matters
 * for passes: `addPass` disables the button of a running pass, and the constructor reads that
 * state to leave out the price.
 */
#include "screens/shop/ShopIcon.h"

#include "model/Costs.h"
#include "model/Game.h"
#include "model/shop/PassManager.h"
#include "model/shop/Purchase.h"
#include "screens/shop/Discount.h"
#include "services/Localization.h"
#include "services/outside/Store.h"
#include "ui/Counter.h"
#include "ui/Window.h"

namespace ravel {
namespace {

// Heights count from the middle of the button, which reaches from -245 to 245.
constexpr float HEAD_Y = -206;
constexpr float PRICE_Y = 190;
/// Width that the info button takes from the title.
constexpr float INFO_ROOM = 54;
/// The shine behind the goods is visible only between these two heights.
constexpr float PAPER_TOP = -180, PAPER_BOTTOM = 234;
/// The goods lie between these two heights.
constexpr float GOODS_TOP = -163, GOODS_BOTTOM = 155;
constexpr float SEAL_Y = -121;
constexpr float SEAL_INSET = 38;
/// Size of the text on a round seal.
constexpr Vec2 SEAL{56, 53};
/// Distance from the centre of a pass to its pictures at the left and its numbers at the right, as
/// a share of its width.
constexpr float COLUMN = 0.22F;
constexpr Color ON_COLOR = Color::hex(0x3f8a2c);
constexpr Color OFF_COLOR = Color::hex(0xb8352a);

// Items sold for money are named after the item, packs sold for gems after the pack.
// `addInfoButton` builds its button's name from this one.
std::string nameFor(const ShopEntry& entry) {
    if (entry.iconType == ShopEntry::FreeGems) return "free gems";
    return entry.item.empty() ? entry.pack : entry.item;
}

// The order of the tests matters: free gems and passes keep their own back even if they have a
// subtext, while other kinds with a subtext get the sale back.
std::string_view backOf(const ShopEntry& entry) {
    if (entry.iconType == ShopEntry::FreeGems) return "offer-free";
    if (entry.iconType == ShopEntry::Pass) return "offer-pass";
    if (!entry.subText.empty()) return "offer-sale";
    return entry.iconType == ShopEntry::Gems ? "offer-gems" : "offer-cards";
}

}  // namespace

// Without a default case, compilers can warn when a new kind has no width here. The final return
// is reached only by a value outside the enumeration.
float ShopIcon::widthOf(ShopEntry::Kind kind) {
    switch (kind) {
        case ShopEntry::FreeGems:
        case ShopEntry::Gems: return 190;
        case ShopEntry::CardsPack:
        case ShopEntry::TypedCards: return 224;
        case ShopEntry::MegaPack: return 262;
        case ShopEntry::Pass: return 440;
    }
    return 0;
}

ShopIcon::ShopIcon(Game& game, Scope& scope, const ShopEntry& entry, float width, Callback onBuy)
    : BtnNew(game, std::move(onBuy)), game_(game), scope_(scope), entry_(entry), width_(width) {
    name = nameFor(entry);
    sound = "ui_tap";
    getModel().add<Panel>(game.pictures.get(backOf(entry)), Vec2{width_, HEIGHT});
    // Added right after the back, so that the shine stays behind the goods although it is put in
    // later.
    light_ = getModel().add<Container>(Vec2{});
    // Leaves 10 free at each side: a button 190 wide shows the shine from -85 to 85.
    light_->window = {10 - width_ / 2, PAPER_TOP, width_ / 2 - 10, PAPER_BOTTOM};
    const bool isPass = entry.iconType == ShopEntry::Pass;
    // Room for the info button is kept whenever the entry names a pack, whether or not
    // `addInfoButton` is called later. At a width of 224 the title gets 224 - 54 - 32 = 138, and
    // its centre moves 27 to the right.
    const bool hasInfo = !entry.pack.empty();
    const float infoWidth = hasInfo ? INFO_ROOM : 0;
    const float titleWidth = width_ - infoWidth - 32;
    // The title grows with a stretched button: 21 at the usual width of 224, 24 at 256, and at
    // most 25.
    const float titleSize = isPass ? 28 : std::min(25.F, 21 * width / widthOf(entry.iconType));
    getModel().addAt<Text>({infoWidth / 2, HEAD_Y}, game.texts.getText(entry.title),
                           game.texts.light(titleSize, Face::Title)
                               .wrapped(titleWidth)
                               .evened()
                               .fitted(titleWidth, 46));
    if (isPass) {
        addPass();
    } else {
        addGoods();
    }
    // `addPass` must have run before this, since it is what disables the button.
    const bool isActivePass = isPass && isDisabled();
    if (isActivePass) return;
    addPrice();
    if (entry.subText.empty()) return;
    constexpr float STRIP = 164;
    // Lies 8 above the upper edge, at -253, and moves to the right if the corner is kept for the
    // info button.
    const Vec2 top{hasInfo ? 24.F : 0.F, -HEIGHT / 2 - 8};
    getModel().addAt<Panel>(top, game.pictures.get("strip-red"), Vec2{STRIP, 0});
    getModel().addAt<Text>(top, game.texts.getText(entry.subText),
                           game.texts.light(19).fitted(STRIP - 44));
}

void ShopIcon::addGoods() {
    const bool hasGems = !entry_.gemsImage.empty();
    const bool hasCards = !entry_.cardsImage.empty();
    const bool hasBoth = hasGems && hasCards;
    // The range is 318 high. With gems and cards, each gets a row of 159, with pictures at about
    // -96 and 63. Gems alone stand at -4, cards alone at about -29.
    const float rowHeight = (GOODS_BOTTOM - GOODS_TOP) / (hasBoth ? 2 : 1);
    // Gems alone stand lower, below the badge, which is as wide as they are.
    float y = GOODS_TOP + rowHeight * (hasCards ? 0.42F : 0.5F);
    // Declared out here because the bonus seal needs it too. It stays 0 if the entry has no
    // picture of gems.
    int gems = 0;
    if (hasGems) {
        // Gems without a store item are the bonus for watching an ad.
        gems = entry_.item.empty() ? game_.costs.ADS_GEMS_BONUS : gemsIn(game_, entry_.item);
        addPicture(entry_.gemsImage, {0, y}, hasBoth ? 1 : 1.1F);
        addCount("gem", gems, {0, y + (hasBoth ? 74.F : 80.F)});
        y += rowHeight;
    }
    if (hasCards) {
        const float scale = hasBoth ? 1 : 1.4F;
        addShine({0, y}, scale);
        addPicture(entry_.cardsImage, {0, y}, scale);
        addCount("cards", game_.products.pack(entry_.pack).cardsCountNum(),
                 {0, y + (hasBoth ? 74.F : 94.F)});
    }
    // At most one of these marks is shown. The note about a single purchase goes before any sale,
    // and for gems a sale means extra gems rather than a lower price.
    if (!entry_.once.empty()) {
        getModel().addAt<Panel>({0, 116}, game_.pictures.get("strip-red"), Vec2{width_ - 28, 0});
        getModel().addAt<Text>({0, 116}, game_.texts.getText("only_one_evelable_short"),
                               game_.texts.light(19).fitted(width_ - 70));
    } else if (entry_.iconType == ShopEntry::Gems && entry_.sale > 0) {
        // `sale` is a share: 200 gems with a sale of 0.25 give 50 more.
        const std::string free =
            game_.texts.getText("youGetCombo", {std::lround(gems * entry_.sale)});
        // The seal has scale 1.3 at the usual width of 190 and grows with the button up to 1.5,
        // reached at about 219.
        const float scale = std::min(1.5F, 1.3F * width_ / widthOf(entry_.iconType));
        addSeal(game_, getModel(), {width_ / 2 - 1.4F * SEAL_INSET, SEAL_Y}, "bonus", free,
                game_.texts.light(16).wrapped(SEAL.x).evened().fitted(SEAL.x, SEAL.y))
            ->setScale(scale);
    } else if (entry_.sale > 0) {
        addSaleSeal(game_, getModel(), {width_ / 2 - SEAL_INSET, SEAL_Y}, entry_.sale);
    }
}

void ShopIcon::addShine(Vec2 position, float scale) {
    // Goes into `light_` rather than the model, so that its turning corners are cut off at the
    // edges of the paper.
    const auto shine = light_->addAt<Image>(position, game_.pictures.get("shine"));
    shine->setSize(Vec2{200, 200} * scale);
    scope_.tween(shine, ms(12'000), {.rotation = 360}, {.runs = Motion::FOR_EVER});
}

void ShopIcon::addPicture(const std::string& image, Vec2 position, float scale) {
    getModel().addAt<Image>(position, game_.pictures.get("mapMenu/buyMenu/" + image),
                            0.92F * scale);
}

void ShopIcon::addCount(std::string_view icon, int count, Vec2 position) {
    getModel().addAt<Panel>(position, game_.pictures.get("price-tag"), Vec2{108, 0});
    getModel().addAt<Image>(position + Vec2{-30, 0}, game_.pictures.get(icon), 0.44F);
    getModel().addAt<Text>(position + Vec2{13, 0}, std::to_string(count),
                           game_.texts.light(21, Face::Counter).fitted(56));
}

void ShopIcon::addPrice() {
    setTapGuard(TapGuard::HastyPayment);
    const float width = width_ - 40;
    const Vec2 position{0, PRICE_Y};
    const bool isFree = entry_.iconType == ShopEntry::FreeGems;
    getModel().addAt<Panel>(position, game_.pictures.get(isFree ? "btn-green" : "btn-gold"),
                            Vec2{width, 0});
    std::string_view icon;
    // Stands for the kinds sold for money. Packs replace it with their price in gems, and free
    // gems clear it.
    std::string price = game_.store.priceText(entry_.item);
    if (entry_.iconType == ShopEntry::CardsPack) {
        icon = "gem";
        price = std::to_string(game_.products.pack(entry_.pack).packGemsCost);
    } else if (isFree) {
        icon = "watch-film";
        price.clear();  // the title says that it is free
    }
    // An icon takes 32 from the text's width, and the text moves 16 to the right, which keeps the
    // two centred together. The text has to exist first, because the icon is placed by it.
    const float room = icon.empty() ? 0 : 32;
    const auto words = getModel().addAt<Text>(position + Vec2{room / 2, -2}, price,
                                              game_.texts.light(25).fitted(width - 28 - room));
    if (!icon.empty()) addIconBefore(game_, getModel(), *words, icon, 0.46F);
}

// ---- passes

void ShopIcon::addPass() {
    // Pictures go to the left and numbers to the right, each 0.22 of the width from the middle:
    // 96.8 for a pass 440 wide.
    const float picturesX = -COLUMN * width_;
    const Product& content = game_.products.product(entry_.item);
    const PassKind& pass = game_.passes.data(content.pass);
    const bool hasCards = !entry_.cardsImage.empty();
    // With cards below them the gems move up, from -26 to -96.
    const float gemsY = hasCards ? -96 : -26;
    addPicture(entry_.gemsImage, {picturesX, gemsY});
    addCount("gem", gemsIn(game_, entry_.item), {picturesX, gemsY + 74});
    if (hasCards) {
        addShine({picturesX, 50});
        addPicture(entry_.cardsImage, {picturesX, 50});
        addCount("cards", game_.products.pack(entry_.pack).cardsCountNum(), {picturesX, 124});
    }
    addPassRow(-124, "pass_bonus", "+ " + std::to_string(pass.gems));
    addPassRow(-44, "pass_every_day", std::to_string(pass.gemsPerDay));
    // The total covers only the daily gems: 30 days of 10 make 300, without the bonus in the first
    // row.
    addPassRow(36, "pass_total", std::to_string(pass.days * pass.gemsPerDay));

    Localization& texts = game_.texts;
    const int daysLeft = game_.passes.getDaysLeft(content.pass);
    const TextStyle style = texts.brown(22).fitted(width_ - 60);
    const bool isActive = daysLeft > 0;
    // While days are left, their number takes the place of the price and the button is disabled,
    // which also makes the constructor stop before adding a price.
    if (isActive) {
        const std::string state = texts.getText("pass_days_x") + std::to_string(daysLeft);
        getModel().addAt<Text>({0, PRICE_Y + 16}, state, style.colored(ON_COLOR));
        disable();
    } else {
        getModel().addAt<Text>({COLUMN * width_, 116}, texts.getText("pass_not_active"),
                               style.colored(OFF_COLOR));
        // Sits at the left edge, unlike the seals on other goods, because the right column holds
        // the numbers.
        addSaleSeal(game_, getModel(), {SEAL_INSET - width_ / 2, SEAL_Y}, entry_.sale);
    }
}

void ShopIcon::addPassRow(float y, std::string_view key, std::string gems) {
    const float x = COLUMN * width_;
    getModel().addAt<Text>({x, y}, game_.texts.getText(key),
                           game_.texts.brown(20).colored(SOFT_BROWN).fitted(190));
    // The icon and the left-aligned number have fixed places, so they line up across the rows
    // whatever the number's length.
    getModel().addAt<Image>({x - 34, y + 32}, game_.pictures.get("gem"), 0.5F);
    getModel().addAt<Text>({x - 10, y + 32}, std::move(gems),
                           game_.texts.brown(27, Face::Counter).aligned(Align::Left));
}

void ShopIcon::addInfoButton(Callback onTap) {
    // Fills the room that the constructor left beside the title: at a width of 224 it lies at x 27
    // + 6 - 112 = -79.
    const auto sign = addAt<BtnNew>({INFO_ROOM / 2 + 6 - width_ / 2, HEAD_Y}, game_, "buttons/info",
                                    std::move(onTap));
    sign->name = "info " + name;
    sign->setScale(0.85F);
}

}  // namespace ravel
