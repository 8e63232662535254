// The windows of places that start no battle: they show what a lock asks for, or the picture of a
// story. The lock itself is opened by a tap on it, not in these windows.
#pragma once

#include <span>

#include "model/cards/Card.h"
#include "ui/Window.h"

namespace ravel {

struct NodeData;

/// True if the player has the card at any level, even if it is in use.
bool isOwned(const Game& game, const Card& card);

/// Shows the cards in a row, and ticks those that the player has.
class CardBridgeMenu final : public Window {
public:
    CardBridgeMenu(Game& game, std::span<const Card> cards);
};

class HeroBridgeMenu final : public Window {
public:
    HeroBridgeMenu(Game& game, const NodeData& lock);
};

/// Fills the screen, and closes at any tap.
class StoryMenu final : public Window {
public:
    StoryMenu(Game& game, const NodeData& place);
};

}  // namespace ravel
