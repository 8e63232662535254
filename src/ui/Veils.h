// Two ways to dim the screen while the game waits for the network. Both fade in and stay until the
// caller removes them; `parent` must lie unmoved on the stage.
#pragma once

#include "model/Game.h"

namespace ravel {

/// Says that there is no connection. Touches pass through it.
Ref<Group> getConnectionMessage(Game& game, Group& parent);
/// Fades it out and removes it. `message` may be null.
void hideConnectionMessage(Scope& scope, const Ref<Node>& message);
/// `CloudManager::checkInternet` with that message, from the first no until the network is there.
void checkInternetWithMessage(Game& game, Scope& scope, const Callback& onReachable);
/// A dark layer over all else, which takes every touch, for while an answer is awaited.
Ref<Node> getRect(Game& game);

}  // namespace ravel
