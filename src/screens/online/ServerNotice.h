// Tells the player why the server gives no answer: there is none, or it can't be reached.
#pragma once

#include "ui/Dialogs.h"

namespace ravel {

struct BackEndReply;

/// For a reply that is an error, or makes no sense.
void tellOfServer(Game& game, Group& parent, const BackEndReply& reply, Callback onClosed = {});

}  // namespace ravel
