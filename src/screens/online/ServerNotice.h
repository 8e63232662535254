// Tells the player why the server gives no answer: there is none, or it can't be reached.
#pragma once

#include "engine/Task.h"
#include "ui/Dialogs.h"

namespace ravel {

struct BackEndReply;

/// For a reply that is an error, or makes no sense.
void tellOfServer(Game& game, Group& parent, const BackEndReply& reply, Callback onClosed = {});
/// The same for scripts, and a moment more: whoever asks the server again after that leaves the
/// player time to go away instead.
Wait toldOfServer(Game& game, Group& parent, const BackEndReply& reply);

}  // namespace ravel
