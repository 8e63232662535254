// The swap stall: the player lays a card into the slot, watches a film and gets another one of the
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
    const bool hadAd_;        ///< as it was opened; else its button stays grey until the next visit
    Ref<BtnNew> swapButton_;  ///< while a card lies in the slot
    Handle showing_;          ///< of the card that has come for it
};

}  // namespace ravel
