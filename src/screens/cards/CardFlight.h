// How a card that the player has just received shows off: a flash and sparks where it turns up,
// then a somersault onto the shelf at the foot of the screen.
#pragma once

#include "engine/Task.h"
#include "model/Game.h"

namespace ravel {

/// Up to the top of the screen, over, and down to its middle at `x`, growing to full size.
Task leap(Scope& scope, Ref<Node> card, float x);

class CardFlight {
public:
    /// All of it is shown in `overlay`, which has the screen's units.
    CardFlight(Game& game, Scope& scope, Ref<Group> overlay);

    void flash(const Ref<Node>& card);
    /// Until it has reached its place on the shelf.
    Task fallOntoShelf(Ref<Node> card, Vec2 place);

private:
    Task sparkle(Ref<Node> card);
    void burst(Vec2 place);

    Game& game_;
    Scope& scope_;
    Ref<Group> overlay_;
    Ref<Group> sparks_;  // behind the cards, for they are what the player wants to see
};

}  // namespace ravel
