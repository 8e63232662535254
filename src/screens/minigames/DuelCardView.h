// A card in a duel: its picture with a number on each edge. The frame's colour shows which side
// owns the card.
#pragma once

#include "engine/Image.h"
#include "model/minigames/DuelRules.h"

namespace ravel {

class Game;

class DuelCardView final : public Group {
public:
    static constexpr Vec2 SIZE{96, 126};

    DuelCardView(Game& game, const Card& card, const DuelValues& values,
                 DuelSide side = DuelSide::Player);

    DuelSide player() const { return side_; }
    void setPlayer(DuelSide side);

    Rect localBounds() const override { return Rect::around({}, SIZE); }

private:
    Game& game_;
    DuelSide side_;
    Ref<Image> back_, front_;
};

}  // namespace ravel
