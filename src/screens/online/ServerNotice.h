// Tells the player why the server doesn't answer: there is no server, or it can't be reached.
#pragma once

#include "engine/Task.h"
#include "ui/Dialogs.h"

namespace ravel {

struct BackEndReply;

/// For a reply that is an error or can't be understood.
void tellOfServer(Game& game, Group& parent, const BackEndReply& reply, Callback onClosed = {});
/// Calls `tellOfServer`, for tasks that wait until the player has closed the message. The wait ends
/// three seconds later, so that he can leave the window before the next request.
Wait serverErrorShown(Game& game, Group& parent, const BackEndReply& reply);

}  // namespace ravel
