// The album: every card there is, or all that the player owns, in three rows. Cards that he has
// never seen are grey; those that he has got since his last visit are unveiled together.
#pragma once

#include "engine/Task.h"
#include "model/cards/Card.h"
#include "ui/Room.h"
#include "ui/Scroller.h"

namespace ravel {

class CardModel;

class CardsMenu final : public Room {
public:
    explicit CardsMenu(Game& game);

    /// Offers it on the map, whenever that is shown.
    static void offerOnMap(Game& game);

private:
    struct Entry {
        Card card;
        Vec2 place;
        Ref<CardModel> view{};
    };

    void addKinds();
    void showCollection(bool isCatalogue);
    void showOnly(std::optional<CardKind> kind);
    void layOut();
    Task addCards();
    Task unveilNewCards();
    void onClose() override;

    Ref<Scroller> strip_;
    Ref<BtnNew> toOwn_, toAll_;
    std::map<CardKind, Ref<Node>> marks_;
    std::vector<Entry> entries_;
    std::optional<CardKind> kind_;
    bool isCatalogue_ = true;
    Handle adding_;
};

}  // namespace ravel
