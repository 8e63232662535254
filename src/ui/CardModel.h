// The picture of a card, the same on every screen. Its middle is the card's middle, and its size
// that of a card in the hand.
#pragma once

#include "engine/Node.h"
#include "model/cards/Card.h"

namespace ravel {

class Game;

enum class CardSide {
    Face,
    Small,   ///< the face without its level, which nobody could read
    Back,    ///< tells only the rarity; an amount has no secrets and shows itself without its count
    Secret,  ///< a question mark in the frame of its rarity: one such card may be won
};

class CardModel : public Group {
public:
    static constexpr Vec2 SIZE{90, 120};

    CardModel(Game& game, const CardRecord& record, CardSide side = CardSide::Face);
    /// A secret card of that rarity, which counts from 1.
    CardModel(Game& game, int rarity);

    /// What its face tells; nothing while that is hidden.
    const std::optional<CardRecord>& card() const { return card_; }

    bool isSelected() const { return glow_ != nullptr; }
    /// With a glow around it.
    void select(bool isSelected = true);
    bool isLocked() const { return isLocked_; }
    /// Grey. Whether it still takes touches is up to the screen.
    void lock(bool isLocked = true);

    /// The card itself, whatever glows around it.
    Rect localBounds() const override { return Rect::around({}, SIZE); }

private:
    void showCard(const Card& card, CardSide side);
    void showThing(ThingCard thing, CardSide side);
    void showSecret(const std::string& rarity);
    void addPicture(std::string_view picture, Vec2 place = {});
    void addNumber(Vec2 place, int number, float size);

    Game& game_;
    Ref<Group> model_;
    Ref<Node> glow_;
    std::optional<CardRecord> card_;
    bool isLocked_ = false;
};

}  // namespace ravel
