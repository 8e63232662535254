// The shop: four tabs of gems, cards and passes, which cost money, gems or an ad. After a purchase
// for money or gems it shows the new cards and closes.
#pragma once

#include "model/cards/Card.h"
#include "model/shop/Products.h"
#include "ui/Room.h"

namespace ravel {

class Button;
class Scroller;
class ShopIcon;

class BuyMenu final : public Room {
public:
    explicit BuyMenu(Game& game, ShopCategory category = CATEGORY_GEMS);

    void selectCategory(ShopCategory category);

    /// Registers the shop: from now on it opens when the player has too few gems, and from a button
    /// on the map.
    static void registerShop(Game& game);
    /// True if the shop would give gems for an ad now.
    static bool isFreeGemsDue(const Game& game);

private:
    struct Good {
        ShopEntry entry;
        float width;
        float x = 0;  ///< x of its centre within the row
        Ref<ShopIcon> icon{};
    };

    void addTabs();
    void onClose() override;

    std::vector<ShopEntry> availableEntries() const;
    float stretchFor(const std::vector<ShopEntry>& entries) const;
    void showIcons(int slideTime, float startOffset);
    void layOut();
    void showVisible();
    void show(Good& good);
    void showInfo(const ShopEntry& entry);
    void recordVisit();

    void buy(const ShopEntry& entry);
    void tryBuyCards(const ShopEntry& entry);
    void finish(const std::vector<CardRecord>& cards);
    void showFreeGems();
    void removeFreeGems();

    ShopCategory category_;
    bool hasFreeGems_;
    std::vector<Ref<Button>> tabs_;
    Ref<Group> gems_;
    Ref<Scroller> strip_;
    Ref<Group> row_;
    std::vector<Good> goods_;
    Scope goodsScope_;  // animations and listeners of the goods on this tab
    bool isBought_ = false;
};

}  // namespace ravel
