// The album shows either all cards of the game or those that the player owns. Among all cards,
// those that the player hasn't seen yet are grey; those of them that he owns are revealed
// together.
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

    /// Once the album is unlocked, adds its button whenever the map opens, and an alert if there
    /// are new cards.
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
