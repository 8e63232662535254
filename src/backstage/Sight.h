// Finds what a player can see on the screen.
#pragma once

#include <functional>

#include "engine/Node.h"

namespace ravel {

class CardTray;

/// The topmost visible node in the group, or in groups inside it, for which `matches` returns true;
/// null if there is none.
Ref<Node> findTopmost(const Group& group, const std::function<bool(Node&)>& matches);

/// Calls `visit` for each visible node, the topmost first.
void forEachShown(const Group& group, const std::function<void(Node&)>& visit);

/// All visible card trays, the topmost last.
std::vector<Ref<CardTray>> traysIn(const Group& group);

/// The middles of all visible nodes that take touches, except backdrops.
std::vector<Vec2> choicesIn(const Group& group);

/// True for a window, a lesson or a scene that waits for the player.
bool asksForAnswer(const Node& node);

}  // namespace ravel
