// Dims the screen while the game waits for the network, with or without a message. The caller has
// to remove these objects. `parent` must have the coordinates of the screen.
#pragma once

#include "model/Game.h"

namespace ravel {

/// Tells the player that there is no connection. Touches go through.
Ref<Group> getConnectionMessage(Game& game, Group& parent);
/// Fades the message out and removes it. `message` may be null.
void hideConnectionMessage(Scope& scope, const Ref<Node>& message);
/// Like `CloudManager::checkInternet`, but shows the message until there is a connection.
void checkInternetWithMessage(Game& game, Scope& scope, const Callback& onReachable);
/// A dark layer in front of everything else that takes all touches.
Ref<Node> getRect(Game& game);

}  // namespace ravel
