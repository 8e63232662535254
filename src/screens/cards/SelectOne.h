// Offers a few cards, of which the player must take one. `onPick` is called when the player touches
// a card, before any animation, and has to grant it.
#pragma once

#include "engine/Task.h"
#include "model/cards/CardTypes.h"
#include "ui/Window.h"

namespace ravel {

class CardModel;

class SelectOne final : public Window {
public:
    /// The card is empty if there was nothing to choose from.
    using OnPick = std::function<void(const std::optional<CardRecord>&)>;

    /// Offers all cards in `names`.
    SelectOne(Game& game, Deck names, OnPick onPick);

private:
    struct Offer {
        Ref<Group> view;
        Ref<CardModel> card;
        Ref<Group> glow{};
        Ref<BtnNew> info{};
        bool canBePicked = false;
    };

    Task showAll(Deck names);
    Task enter(std::size_t index);
    Task shineAgainAndAgain(Ref<Group> glow);
    Task shine(Ref<Node> light, float side);
    void pick(std::size_t index);
    Task leave(std::size_t chosen);

    OnPick onPick_;
    std::vector<Offer> offers_;
    Scope offering_;  ///< ends when the player picks a card
};

}  // namespace ravel
