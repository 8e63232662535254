// Stores a copy of the save on a server, and connects the player with an account there. Each
// request is answered once, in a later frame, but never after its scope has ended.
#pragma once

#include "model/Game.h"
#include "services/outside/Answer.h"

namespace ravel {

/// The name of the timer that runs until the save is sent to the server again.
inline constexpr const char* SAVE_TO_SERVER = "SAVE_TO_SERVER";
/// The time between two copies, once there is a server. A player who loses his device then loses no
/// more progress than that.
inline constexpr Seconds CLOUD_SAVE_TIME = 6 * HOUR;

enum class Restoring {
    Done,
    Behind,  ///< the game on this device has more progress, and stays
    Unreadable,
};
/// Replaces the present game by the server's copy, and saves it. The player's id and the lists of
/// downloaded content stay as they are. If the result isn't `Done`, nothing has changed.
Restoring restoreSave(Game& game, std::string_view text);

/// Returns the number of parts of this size into which a text must be cut. The number is never
/// higher than the server allows.
int partsOf(double length, int partSize);
/// Sends the present game to the server. If the server refuses a part, everything is sent again in
/// smaller parts. `onDone` is told whether all parts have arrived.
void saveGameProgress(Game& game, Scope& scope, Answer<bool> onDone);
/// Downloads the text of the save in `parts` parts, or in more parts if that fails. If that also
/// fails, it waits and starts again with `retryParts`. After the last attempt, `onLoaded` gets
/// nothing.
void loadAllData(Game& game, Scope& scope, int parts, int retryParts,
                 Answer<const std::optional<std::string>&> onLoaded);

struct AccountLink {
    bool isError = false;
    std::optional<std::string> saveText{};  ///< set if the account has a game already
    std::optional<int> MAX_COUNT{};         ///< the limit of devices, if it is reached
};
/// Connects the account with the player's account at the games service.
void sendGamesAccountId(Game& game, Scope& scope, const std::string& playerId,
                        Answer<const AccountLink&> onAnswer);
void sendGamesAccountLogOut(Game& game, Scope& scope, Answer<bool> onAnswer);

}  // namespace ravel
