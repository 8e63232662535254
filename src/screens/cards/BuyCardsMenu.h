// The card shop. Cards for sale hang on the wall; the player's own cards lie on the shelf below,
// and each bought card flies there.
#pragma once

#include "engine/Task.h"
#include "model/map/NodeData.h"
#include "screens/cards/CardFlight.h"
#include "ui/CardTray.h"
#include "ui/Room.h"

namespace ravel {

class BuyCardsMenu final : public Room {
public:
    BuyCardsMenu(Game& game, const NodeData& shop);

private:
    struct Ware {
        node::CardsShop::Item item;
        Ref<Group> view;
        Ref<Node> card;
        Handle info;  ///< opens the card's description when it is tapped; ends with the purchase
        Ref<BtnNew> button;
    };

    void addWare(const node::CardsShop::Item& item);
    void layOut(Duration time);
    void buy(const Ref<Ware>& ware);
    Task flyToShelf(Ref<Node> picture, Ref<Node> cardOnShelf);
    void onClose() override;

    const NodeData& shop_;
    Ref<Scroller> wall_;
    std::vector<Ref<Ware>> wares_;
    Ref<Group> overlay_;
    std::optional<CardFlight> flight_;
    Ref<CardTray> cards_;
};

}  // namespace ravel
