// The card shop: its wares on the wall, and the player's whole collection on the shelf below, to
// which each card that is bought flies.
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
        Handle info;  ///< of a tap on the card, until it is bought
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
