// The windows where the player buys something.
#include "backstage/tour/WordedWindows.h"
#include "model/shop/PassManager.h"
#include "screens/shop/BuyMenu.h"
#include "screens/shop/EnergyRefill.h"
#include "screens/shop/PackInfo.h"
#include "services/events/CardEvents.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

// Opens the shop, its pack details and the energy refill. The cases for tabs and packs are read
// from the game's products, so new ones appear without a change here. Tabs double as categories: a
// tab's position is its `ShopCategory`, and both `shop` and the pack functions rely on that order.
Ref<Node> shop(Showing& s) {
    const auto& tabs = s.game.products.tabs();
    // The distance from the start is the tab's index: the third tab gives 2. An unknown name would
    // give the number of tabs.
    const auto tab = std::ranges::find(tabs, s.caseName, &Products::Tab::name) - tabs.begin();
    return s.add<BuyMenu>(s.game, static_cast<ShopCategory>(tab));
}

WordedWindow::Cases tabNames(Game& game) {
    WordedWindow::Cases names;
    for (const Products::Tab& tab : game.products.tabs()) names.push_back(tab.name);
    return names;
}

/// The shop with one active pass, and one that can be bought.
Ref<Node> passes(Showing& s) {
    // Added before the shop is built, so that the pass is already active there.
    s.game.passes.add(PASS_VIP);
    return s.add<BuyMenu>(s.game, CATEGORY_ITEMS);
}

Ref<Node> packInfo(Showing& s) {
    for (const ShopEntry& entry : s.game.products.tabs()[CATEGORY_PACKS].entries) {
        // The first match wins, so two packs with one title would both show the first.
        if (entry.title == s.caseName) return s.add<PackInfo>(s.game, entry, [] {});
    }
    return nullptr;
}

WordedWindow::Cases packTitles(Game& game) {
    WordedWindow::Cases titles;
    for (const ShopEntry& entry : game.products.tabs()[CATEGORY_PACKS].entries)
        titles.push_back(entry.title);
    return titles;
}

Ref<Node> refill(Showing& s) {
    // Adds the negative of the present energy: with 12 left, it sends -12, which leaves 0.
    s.game.observer.dispatchEvent(ADD_ENERGY, -s.game.data.energy());
    openEnergyRefill(s.game, GameData::MAX_ENERGY, [] {});
    return s.scope.own(s.game.stage.children().back());
}

const WordedWindows SHOP{WordedWindows::Over::Map,
                         {
                             {"shop", shop, tabNames},
                             {"passes", passes},
                             {"pack-info", packInfo, packTitles},
                             {"energy-refill", refill},
                         }};

}  // namespace
}  // namespace ravel
