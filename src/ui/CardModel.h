// The picture of a card, used on all screens. It is placed by its centre, and has the size of a
// card in the player's hand.
#pragma once

#include "engine/Node.h"
#include "model/cards/Card.h"

namespace ravel {

class Game;

enum class CardSide {
    Face,
    Small,   ///< the face without the level, which would be too small to read
    Back,    ///< shows only the rarity; for gems and the like, the face without the amount
    Secret,  ///< a question mark with the frame of a rarity, for a card that may be won
};

class CardModel : public Group {
public:
    static constexpr Vec2 SIZE{90, 120};

    CardModel(Game& game, const CardRecord& record, CardSide side = CardSide::Face);
    /// A card with a question mark. `rarity` counts from 1.
    CardModel(Game& game, int rarity);

    /// The card that is shown. Empty if its face is hidden.
    const std::optional<CardRecord>& card() const { return card_; }

    bool isSelected() const { return glow_ != nullptr; }
    /// Adds a glow around the card.
    void select(bool isSelected = true);
    bool isLocked() const { return isLocked_; }
    /// Makes the card grey. The screen decides whether it still reacts to touches.
    void lock(bool isLocked = true);

    /// The size without the glow.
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
