// The windows of places that start no battle: what a lock asks for, and the picture of a story.
// They only show; a lock opens at a tap on itself.
#pragma once

#include <span>

#include "model/cards/Card.h"
#include "ui/Window.h"

namespace ravel {

struct NodeData;

/// At any level, also in a slot.
bool isOwned(const Game& game, const Card& card);

/// The cards in a row; those that the player has are ticked.
class CardBridgeMenu final : public Window {
public:
    CardBridgeMenu(Game& game, std::span<const Card> cards);
};

class HeroBridgeMenu final : public Window {
public:
    HeroBridgeMenu(Game& game, const NodeData& lock);
};

/// Fills the screen. Any tap closes it.
class StoryMenu final : public Window {
public:
    StoryMenu(Game& game, const NodeData& place);
};

}  // namespace ravel
