// The swap stall: the player puts a card into the slot and watches an ad to get another card of the
// same rarity. The swap is saved before it is shown.
#pragma once

#include "engine/Task.h"
#include "ui/CardTray.h"
#include "ui/Room.h"

namespace ravel {

class ChangeMenu final : public Room {
public:
    explicit ChangeMenu(Game& game);

private:
    void fillStrip();
    void offerSwap(const Card& given);
    void removeOffer();
    Task showReceived(Card card);
    void onClose() override;

    Ref<Group> shelf_;
    Ref<Group> overlay_;
    Ref<CardTray> cards_;
    /// If there was no ad when the room opened, the button stays grey until the next visit.
    const bool hadAd_;
    Ref<BtnNew> swapButton_;  ///< exists while a card lies in the slot
    Handle showing_;          ///< the task that shows the new card
};

}  // namespace ravel
