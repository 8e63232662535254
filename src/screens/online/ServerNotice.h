// Tells the player why the server gives no answer: there is none, or it can't be reached.
#pragma once

#include "engine/Task.h"
#include "ui/Dialogs.h"

namespace ravel {

struct BackEndReply;

/// For a reply that is an error, or makes no sense.
void tellOfServer(Game& game, Group& parent, const BackEndReply& reply, Callback onClosed = {});
/// Calls `tellOfServer`, for scripts that await it. Ends three seconds after the message was
/// closed, so that the player can leave before the server is asked again.
Wait serverErrorShown(Game& game, Group& parent, const BackEndReply& reply);

}  // namespace ravel
