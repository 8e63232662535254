// What can be seen on a screen, for players who look before they touch.
#pragma once

#include <functional>

#include "engine/Node.h"

namespace ravel {

class CardTray;

/// The topmost of those that can be seen, however deep; null if there is none.
Ref<Node> findTopmost(const Group& group, const std::function<bool(Node&)>& matches);

/// Goes through all that can be seen, topmost first.
void forEachShown(const Group& group, const std::function<void(Node&)>& visit);

/// The strips of cards that can be seen, with their slots; the topmost comes last.
std::vector<Ref<CardTray>> traysIn(const Group& group);

/// The middles of all in it that takes a touch and is no backdrop.
std::vector<Vec2> choicesIn(const Group& group);

/// A lesson, a scene or a window that waits for the player.
bool asksForAnswer(const Node& node);

}  // namespace ravel
