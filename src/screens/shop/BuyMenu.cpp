/*
 * Shows the goods of one tab in a scrolling strip and sells what is tapped. Every change of tab
 * goes through showIcons, which rebuilds goods_ from availableEntries, sizes them with stretchFor
 * and places them with layOut; showVisible then creates the icons near the screen. A tap leads to
 * buy, which takes the ad, gem or money path, and the last two end in finish, which closes the
 * shop. Listeners of single goods belong in goodsScope_, which each rebuild clears.
 */
#include "screens/shop/BuyMenu.h"

#include "model/Costs.h"
#include "model/map/LevelsManager.h"
#include "model/shop/Purchase.h"
#include "screens/cards/ShowCardsMenu.h"
#include "screens/shop/PackInfo.h"
#include "screens/shop/ShopIcon.h"
#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/events/CardEvents.h"
#include "services/events/MapEvents.h"
#include "services/outside/AdNetwork.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"
#include "ui/Ads.h"
#include "ui/Button.h"
#include "ui/Edges.h"
#include "ui/Pay.h"
#include "ui/Scroller.h"

namespace ravel {
namespace {

constexpr float ROW_Y = 398;
constexpr float ROW_HEIGHT = 560;
/// The board behind the goods begins below the tabs and reaches beyond both sides of the screen.
constexpr float BOARD_HEIGHT = 616;
// The centre of the board, measured from the top of the screen: 76 + 308 = 384. The constructor
// takes off GH / 2, since the body's origin is in the middle.
constexpr float BOARD_Y = 76 + BOARD_HEIGHT / 2;
constexpr float BOARD_ENDS = 120;
constexpr float GAP = 10;
/// Free space at both ends of the row.
constexpr float MARGIN = 26;
constexpr float TAB_STEP = 191;

// Keys in the save; SHOP is the name of the map's button.
constexpr std::string_view FREE_GEMS = "ADS_MAP_TAG";
constexpr std::string_view FIRST_VISIT = "HELP_SHOP_1";
constexpr std::string_view SECOND_VISIT = "HELP_SHOP_2";
constexpr const char* SHOP = "SHOP_MENU";

/// True if the map's button should call the player: until the first look at the packs, and once
/// more a day later.
bool isVisitDue(Game& game) {
    if (!game.data.hasSeen(FIRST_VISIT)) return true;
    // FIRST_VISIT names both a seen mark and a timer. recordVisit starts the timer together with
    // the mark, so 0 here means that the day has passed.
    return !game.data.hasSeen(SECOND_VISIT) && game.timers.get(FIRST_VISIT, DAY) == 0;
}

void giveFreeGems(Game& game) {
    const int gems = game.costs.ADS_GEMS_BONUS;
    // Starts the wait for the next free gems. isFreeGemsDue asks for the same timer with the same
    // duration, so the two must change together.
    game.timers.start(FREE_GEMS, game.costs.BUY_GEMS_FREE_TIME);
    game.observer.dispatchEvent(ADD_GEM, gems);
    game.analytics.addGems(gems, DataSender::type_ads, "buy_menu_ads");
}

void offerOnMap(Game& game) {
    if (!game.levels.isConditionMet("shop")) return;
    game.pictures.preload(game.pictures.file("rooms/market.jpg"));
    game.pictures.preload("shop");
    const auto openShop = [&game] { game.stage.add<BuyMenu>(game, CATEGORY_ITEMS); };
    game.observer.dispatchEvent(ADD_MAP_BUTTON, {.name = SHOP, .back = openShop});
    if (isVisitDue(game)) game.observer.dispatchEvent(ADD_MAP_ALLERT, {.name = SHOP});
}

}  // namespace

void BuyMenu::registerShop(Game& game) {
    game.shared<PayDoors>().openShop = [](Game& game, const Callback& onClosed) {
        game.stage.add<BuyMenu>(game)->closed.connect(onClosed);
    };
    game.observer.addEventListener(game.scope, MAP_SHOWED, [&game] { offerOnMap(game); });
}

// hasFreeGems_ is decided at the opening. A wait that ends during the visit doesn't bring the free
// gems into the row by itself; after this only a late payment or removeFreeGems changes the flag.
BuyMenu::BuyMenu(Game& game, ShopCategory category)
    : Room(game, "market"),
      category_(category),
      hasFreeGems_(isFreeGemsDue(game)),
      goodsScope_(scope) {
    name = "shop";
    game.analytics.send(DataSender::BUY_SHOW, {{"item", game.products.tabs()[category].name}});
    gems_ = showGems();
    const auto board =
        body->addAt<Panel>({0, BOARD_Y - GH / 2}, game.pictures.get("board"), Vec2{});
    strip_ = body->addAt<Scroller>({0, ROW_Y - GH / 2}, game, Vec2{}, Axis::X);
    strip_->isCentred = true;
    strip_->pullIn = GW / 2;
    row_ = strip_->content->add<Group>();
    // The board and the strip are created without a size and get it here. As long as goods_ is
    // empty there is nothing to rebuild, and the first showIcons follows below with its own slide.
    followScreen(game, *strip_, [this, board = board.get()] {
        const float width = this->game.screen.GWS;
        strip_->setSize({width, ROW_HEIGHT});
        board->size = {width + BOARD_ENDS, BOARD_HEIGHT};
        if (!goods_.empty()) showIcons(0, 0);  // their width depends on the screen
    });
    showIcons(1000, -game.screen.GWS);
    // Scrolling changes which goods are near the screen, so this is checked at each frame.
    scope.every(frames(1), [this] { showVisible(); });
    addTabs();
    // A late payment can change which entries are on offer, so the goods are built again.
    game.shared<PayDoors>().paidLate.connect(whileOpen, [this] {
        hasFreeGems_ = isFreeGemsDue(this->game);
        showIcons(500, 0);
    });
}

// ---- tabs

void BuyMenu::addTabs() {
    const auto row = body->addAt<Group>({-GW / 2, -GH / 2});
    float x = 116;
    for (const Products::Tab& tab : game.products.tabs()) {
        // The position of a tab in products.tabs() is its ShopCategory, so the order there must
        // match the enum.
        const auto category = static_cast<ShopCategory>(tabs_.size());
        const Button::Look look{.icon = "mapMenu/buyMenu/" + tab.image,
                                .text = game.texts.getText(tab.name),
                                .width = 185};
        const auto button =
            row->addAt<Button>({x, 47}, game, look, [this, category] { selectCategory(category); });
        x += TAB_STEP;
        button->name = tab.name;
        button->setActiv(category == category_);
        tabs_.push_back(button);
    }
}

void BuyMenu::selectCategory(ShopCategory category) {
    if (category == category_) return;
    tabs_[category_]->setActiv(false);
    tabs_[category]->setActiv();
    // A tab further to the right brings its goods in from the right, any other from the left.
    const bool isFromRight = category > category_;
    category_ = category;
    showIcons(500, isFromRight ? game.screen.GWS : -game.screen.GWS);
}

void BuyMenu::onClose() {
    // Gems for an ad don't set isBought_, so a visit with nothing else still counts as closed
    // without a purchase.
    if (!isBought_) game.analytics.send(DataSender::BUY_CLOSE);
}

// ---- the goods

bool BuyMenu::isFreeGemsDue(const Game& game) {
    // Players who have paid get no free gems, except in a test build.
    const bool isPayer = game.data.isPayUser() && !game.flags.isTest;
    if (isPayer) return false;
    const bool isWaitOver = game.timers.get(FREE_GEMS, game.costs.BUY_GEMS_FREE_TIME) == 0;
    return isWaitOver && game.ads.isReady();
}

std::vector<ShopEntry> BuyMenu::availableEntries() const {
    std::vector<ShopEntry> entries;
    // Each entry is copied, because item and once are changed below and the product list must stay
    // as it is.
    for (ShopEntry entry : game.products.tabs()[category_].entries) {
        if (entry.iconType == ShopEntry::FreeGems && !hasFreeGems_) continue;
        // A better product takes the place of the usual product until the player has bought the
        // better one.
        if (game.data.isBuyed(entry.once)) entry.once.clear();
        // With item "a" and once "b", the entry sells "b" until "b" is bought; then once is empty
        // and "a" is sold.
        if (!entry.once.empty()) entry.item = entry.once;
        entries.push_back(std::move(entry));
    }
    return entries;
}

/// Returns by how much the goods are stretched to fill the screen. If they don't all fit, one of
/// them is cut in half by the screen's edge, so that the player sees that the row goes on.
float BuyMenu::stretchFor(const std::vector<ShopEntry>& entries) const {
    constexpr float LEAST = 0.95F, MOST = 1.3F;
    float usualWidth = 0;
    float room = game.screen.GWS - MARGIN;
    float cuttingStretch = 1;
    for (const ShopEntry& entry : entries) {
        const float width = ShopIcon::widthOf(entry.iconType);
        // The stretch that puts the centre of this good at the right edge of the screen. Later
        // goods overwrite earlier ones, so the last good that needs at least LEAST is the one cut.
        // For five goods of width 300 on a screen of 1136, the fourth gives 1080 / 1050 = 1.03 and
        // the fifth 1070 / 1350 = 0.79, so the result is 1.03.
        const float cuttingThis = room / (usualWidth + width / 2);
        if (cuttingThis >= LEAST) cuttingStretch = cuttingThis;
        usualWidth += width;
        room -= GAP;
    }
    // The loop took off a gap after the last good too, which is given back here, and the right
    // margin is taken off. In the example above this is 1044 / 1500 = 0.70, too little to show
    // all.
    const float fittingStretch = (room + GAP - MARGIN) / usualWidth;
    const bool canShowAll = fittingStretch >= LEAST;
    return std::min(canShowAll ? fittingStretch : cuttingStretch, MOST);
}

void BuyMenu::showIcons(int slideTime, float startOffset) {
    // Animations and listeners of the old goods end before their icons are removed.
    goodsScope_.clear();
    row_->removeChildren();
    goods_.clear();
    const std::vector<ShopEntry> entries = availableEntries();
    const float stretch = stretchFor(entries);
    for (const ShopEntry& entry : entries) {
        // Rounding down keeps the row from growing wider than the stretch allows.
        const float width = std::floor(stretch * ShopIcon::widthOf(entry.iconType));
        goods_.push_back({.entry = entry, .width = width});
    }
    layOut();
    strip_->jumpTo(0);
    showVisible();
    // The slide starts at the offset and ends where layOut has put the row, so layOut must run
    // first.
    scope.tweenFrom(row_, ms(slideTime), {.x = MARGIN + startOffset}, {.ease = Ease::outBack});
    if (category_ == CATEGORY_PACKS) recordVisit();
}

void BuyMenu::layOut() {
    // Starting at -GAP cancels the gap before the first good. Widths 300 and 200 give centres 150
    // and 410 and a total of 510.
    float width = -GAP;
    for (Good& good : goods_) {
        good.x = width + GAP + good.width / 2;
        width += GAP + good.width;
    }
    // A slide that is still running would move the row away from the position set next.
    row_->stopTweens();
    row_->setPosition({MARGIN, ROW_HEIGHT / 2});
    strip_->changeLength(width + 2 * MARGIN);
}

void BuyMenu::showVisible() {
    constexpr float AHEAD = 300;
    for (Good& good : goods_) {
        const float x = MARGIN + good.x - strip_->offset();
        const bool isNearScreen = x > -AHEAD && x < game.screen.GWS + AHEAD;
        // An icon is created once and stays when it is scrolled away; until then only its place in
        // the row is reserved.
        if (isNearScreen && !good.icon) show(good);
    }
}

void BuyMenu::show(Good& good) {
    const ShopEntry& entry = good.entry;
    // The callback holds its own copy of the entry, since goods_ can be rebuilt or shortened while
    // the icon is in use.
    good.icon = row_->addAt<ShopIcon>({good.x, 0}, game, goodsScope_, entry, good.width,
                                      [this, entry] { buy(entry); });
    if (entry.iconType == ShopEntry::FreeGems) {
        game.ads.listen(goodsScope_, [&ads = game.ads, icon = good.icon](AdNews) {
            icon->lock(!ads.isReady());
        });
    }
    if (!entry.item.empty())
        greyWhileOrdered(game, goodsScope_, good.icon,
                         [item = entry.item] { return orderOf(item); });
    const bool hasInfo = !entry.pack.empty() && !good.icon->isDisabled();
    if (hasInfo) good.icon->addInfoButton([this, entry] { showInfo(entry); });
}

void BuyMenu::showInfo(const ShopEntry& entry) {
    game.stage.add<PackInfo>(game, entry, whileOpen.whileActive([this, entry] { buy(entry); }));
}

void BuyMenu::recordVisit() {
    // The first look sets the mark and starts the day. Looks within that day change no mark, and
    // the first one after it sets the second mark, after which isVisitDue stays false.
    if (!game.data.hasSeen(FIRST_VISIT)) {
        game.data.markSeen(FIRST_VISIT);
        game.timers.start(FIRST_VISIT, DAY);
    } else if (isVisitDue(game)) {
        game.data.markSeen(SECOND_VISIT);
    }
    game.observer.dispatchEvent(REMOVE_MAP_ALLERT, std::string(SHOP));
}

// ---- selling

void BuyMenu::buy(const ShopEntry& entry) {
    // After a purchase the shop may stay open behind the new cards, and a further tap must not buy
    // again.
    if (isBought_ || isClosing()) return;
    if (entry.iconType == ShopEntry::FreeGems) {
        game.analytics.send(DataSender::MAP_ADS_CLICK, {{"gems", game.data.gems()}});
        // If the ad is gone by the time of the tap, the offer is taken out of the row.
        if (!game.ads.isReady()) return removeFreeGems();
        // The gems are given by a function that needs only the game, while the effect needs this
        // window and is tied to whileOpen.
        const Deed deed(Grant(giveFreeGems), whileOpen, [this] { showFreeGems(); });
        return watchAd(game, "Rew_BuyGems", deed);
    }
    if (entry.iconType == ShopEntry::CardsPack) return tryBuyCards(entry);
    buyProduct(game, orderOf(entry.item), whileOpen,
               [this](const std::vector<CardRecord>& cards) { finish(cards); });
}

void BuyMenu::tryBuyCards(const ShopEntry& entry) {
    const Price price{.gems = game.products.pack(entry.pack).packGemsCost,
                      .itemType = DataSender::type_buy_card,
                      .itemId = entry.pack};
    const auto grant = [this, &entry] { finish(givePackCards(game, entry.pack)); };
    const bool isPaid = payNow(game, price, grant);
    // Without payment the player is led to the tab with gems. This rebuilds the goods, and entry
    // may belong to a removed icon, so it must not be read afterwards.
    if (!isPaid) selectCategory(CATEGORY_GEMS);
}

void BuyMenu::finish(const std::vector<CardRecord>& cards) {
    isBought_ = true;
    if (cards.empty()) return close();
    // The shop closes only when the player has seen the cards, because a battle or another task may
    // be waiting for the shop to close.
    body->isVisible = false;
    game.stage.add<ShowCardsMenu>(game, cards, whileOpen.whileActive([this] { close(); }));
}

void BuyMenu::showFreeGems() {
    game.effects.createEffect(*gems_, "manEffects/HellEffect", {17, 0}, {.scale = 0.5F});
    removeFreeGems();
}

void BuyMenu::removeFreeGems() {
    const auto free = std::ranges::find(goods_, ShopEntry::FreeGems,
                                        [](const Good& good) { return good.entry.iconType; });
    // Cleared even if the current tab has no free gems, so that they don't come back when the
    // player returns to their tab.
    hasFreeGems_ = false;
    if (free == goods_.end()) return;
    free->icon->removeSelf();
    goods_.erase(free);
    // Gives the remaining goods new places, but existing icons still stand at the old ones and
    // glide over below. Goods without an icon get theirs at the new place later.
    layOut();
    for (const Good& good : goods_) {
        if (good.icon)
            goodsScope_.tween(good.icon, ms(300), {.x = good.x}, {.ease = Ease::outQuad});
    }
}

}  // namespace ravel
