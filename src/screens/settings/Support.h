// What the game tells the support about itself, and the player's friends. The player sees all of it
// before it is sent.
#pragma once

#include "services/outside/Phone.h"

namespace ravel {

class Game;

std::string versionText();

/// For a game that does not get beyond its logo.
Mail loadingErrorMail(const Game& game);
/// With room for the player's own words.
Mail helpMail(const Game& game);

/// The game's page in the store, with a picture and a few words.
Share invitation(const Game& game);

}  // namespace ravel
