// Finds what a player can see on the screen.
#pragma once

#include <functional>

#include "engine/Node.h"

namespace ravel {

class CardTray;

/// The topmost visible node in the group, or in groups inside it, for which `matches` returns true;
/// null if there is none.
Ref<Node> findTopmost(const Group& group, const std::function<bool(Node&)>& matches);

/// Calls `visit` for each visible node in the group, beginning with the topmost.
void forEachShown(const Group& group, const std::function<void(Node&)>& visit);

/// All visible card trays in the group. The topmost comes last.
std::vector<Ref<CardTray>> traysIn(const Group& group);

/// The middles of all visible nodes that the player can touch. Large ones, such as backdrops, are
/// left out.
std::vector<Vec2> choicesIn(const Group& group);

/// True if the node is a window, a lesson or a scene that waits for the player.
bool asksForAnswer(const Node& node);

}  // namespace ravel
