// What is in one of the shop's packs or chests, told before it is bought: how many cards of which
// rarity. It shows the very table that the cards are drawn from.
#pragma once

#include "model/shop/Products.h"
#include "ui/SmallHelpManager.h"
#include "ui/Window.h"

namespace ravel {

class PackInfo final : public Window {
public:
    /// `buy` is called when it has begun to close.
    PackInfo(Game& game, const ShopEntry& entry, Callback buy);
    /// The same for cards that are no pack of the shop.
    PackInfo(Game& game, const ShopEntry& entry, const CardPack& pack, Callback buy);

private:
    void addCards(const CardPack& pack, bool isBelowWords);
    void addGoods(const ShopEntry& entry);
    void addBuyButton(const ShopEntry& entry, Callback buy);

    SmallHelpManager tips_;
};

}  // namespace ravel
