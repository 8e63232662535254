// A hero side by side in all that is offered with him: how he looks in it, what it makes of him and
// what it costs. The caller sells what the player has chosen.
#pragma once

#include "model/heroes/SetsManager.h"
#include "ui/Room.h"
#include "ui/Scroller.h"
#include "ui/SmallHelpManager.h"

namespace ravel {

class BuyHeroMenu final : public Room {
public:
    /// Begins with the offer of that number, counted from 0.
    BuyHeroMenu(Game& game, const std::string& hero, const std::vector<SetOffer>& offers,
                std::size_t first = 0);

    /// Told once, when the window has gone.
    Signal<const SetOffer&> chosen;

private:
    void addOffer(Group& row, float x, const SetOffer& offer);
    void addPrice(Group& panel, const SetOffer& offer);
    void choose(SetOffer offer);
    void onClose() override;

    const std::string hero_;
    Ref<Scroller> strip_;
    SmallHelpManager tips_;
    bool isChosen_ = false;
};

/// Without what the store doesn't sell here.
std::vector<SetOffer> onSale(const Game& game, std::vector<SetOffer> offers);

/// The store's price of a product, or the word for a free one.
std::string priceTextOf(Game& game, const SetOffer& offer);

}  // namespace ravel
