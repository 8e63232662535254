// The shop: four tabs of gems, cards and passes, for money, gems or a film. What is bought is
// granted and stored at the tap; the shop then shows the cards and leaves.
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

    /// Registers the shop: from now on it opens where gems run short, and the map has a button for
    /// it.
    static void registerShop(Game& game);
    /// It has gems for a film.
    static bool isFreeGemsDue(const Game& game);

private:
    struct Good {
        ShopEntry entry;
        float width;
        float x = 0;  ///< its middle, along the row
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
    void clearAlert();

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
    Scope shown_;  // what moves on the goods of this tab
    bool isBought_ = false;
};

}  // namespace ravel
