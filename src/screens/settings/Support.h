// The mails to the support, and the message with which the player invites friends. He sees all of
// their text before it is sent.
#pragma once

#include "services/outside/Phone.h"

namespace ravel {

class Game;

std::string versionText();

/// For a game that can't be loaded, and stays at its logo.
Mail loadingErrorMail(const Game& game);
/// Has room for the player's own text.
Mail helpMail(const Game& game);

/// The address of the game's page in the store, with a picture and a short text.
Share invitation(const Game& game);

}  // namespace ravel
