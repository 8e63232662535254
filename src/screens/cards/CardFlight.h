// Animates a card that the player has just received: a flash and sparks, then a somersault onto the
// shelf at the bottom of the screen.
#pragma once

#include "engine/Task.h"
#include "model/Game.h"

namespace ravel {

/// Moves the card to the top of the screen and back down to the middle, at `x`, while it changes to
/// its normal size.
Task leap(Scope& scope, Ref<Node> card, float x);

class CardFlight {
public:
    /// Everything is drawn in `overlay`, which must use the screen's coordinates.
    CardFlight(Game& game, Scope& scope, Ref<Group> overlay);

    void flash(const Ref<Node>& card);
    /// Ends when the card has reached `place` on the shelf.
    Task fallOntoShelf(Ref<Node> card, Vec2 place);

private:
    Task sparkle(Ref<Node> card);
    void burst(Vec2 place);

    Game& game_;
    Scope& scope_;
    Ref<Group> overlay_;
    Ref<Group> sparks_;  // behind the cards, so that the sparks don't hide them
};

}  // namespace ravel
