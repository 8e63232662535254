// Shows all offers for a hero side by side: the hero's look and strength with the equipment, and
// the price. The caller sells the offer that the player chooses.
#pragma once

#include "model/heroes/SetsManager.h"
#include "ui/Room.h"
#include "ui/Scroller.h"
#include "ui/SmallHelpManager.h"

namespace ravel {

class BuyHeroMenu final : public Room {
public:
    /// `first` is the index of the offer that is shown first.
    BuyHeroMenu(Game& game, const std::string& hero, const std::vector<SetOffer>& offers,
                std::size_t first = 0);

    /// Emitted when the player has chosen an offer, after the window has been removed.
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

/// Removes offers for money that the store doesn't have.
std::vector<SetOffer> onSale(const Game& game, std::vector<SetOffer> offers);

/// Returns the store's price for the offer, or the word "free" if the store has none.
std::string priceTextOf(Game& game, const SetOffer& offer);

}  // namespace ravel
