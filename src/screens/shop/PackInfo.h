// Shows what is in a pack or chest before the player buys it: how many cards of each rarity. The
// numbers come from the table that the cards are drawn from.
#pragma once

#include "model/shop/Products.h"
#include "ui/SmallHelpManager.h"
#include "ui/Window.h"

namespace ravel {

class PackInfo final : public Window {
public:
    /// `buy` is called after the player has pressed the button and the window has begun to close.
    PackInfo(Game& game, const ShopEntry& entry, Callback buy);
    /// For cards that are not one of the shop's packs.
    PackInfo(Game& game, const ShopEntry& entry, const CardPack& pack, Callback buy);

private:
    void addCards(const CardPack& pack, bool isBelowText);
    void addGoods(const ShopEntry& entry);
    void addBuyButton(const ShopEntry& entry, Callback buy);

    SmallHelpManager tips_;
};

}  // namespace ravel
