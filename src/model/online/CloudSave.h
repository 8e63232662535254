// The copy of the save that a server keeps, and the account that it belongs to. Every question here
// is answered once, in a later frame, and not after its scope has ended.
#pragma once

#include "model/Game.h"
#include "services/outside/Answer.h"

namespace ravel {

/// The countdown until the server is given the save again.
inline constexpr const char* SAVE_TO_SERVER = "SAVE_TO_SERVER";
/// A lost device costs an evening's play at most.
inline constexpr Seconds CLOUD_SAVE_TIME = 6 * HOUR;

enum class Restoring {
    Done,
    Behind,  ///< this device's game has come further, and stays
    Unreadable,
};
/// Plays on with the server's save and stores it; the player's id and the lists of downloaded
/// content stay. Unless that is `Done`, nothing has changed.
Restoring restoreSave(Game& game, std::string_view text);

/// Into how many parts of at most that size a text is cut, as far as the server allows.
int partsOf(double length, int partSize);
/// Gives the server the game as it is now. If a part is refused, it begins again with smaller ones;
/// in the end it answers whether all have arrived.
void saveGameProgress(Game& game, Scope& scope, Answer<bool> onDone);
/// Fetches the text of the save. If that fails in `parts` and in every larger number of parts, it
/// begins again with `retryParts` after a growing wait; in the end it answers nothing.
void loadAllData(Game& game, Scope& scope, int parts, int retryParts,
                 Answer<const std::optional<std::string>&> onLoaded);

struct AccountLink {
    bool isError = false;
    std::optional<std::string> saveText{};  ///< the account has a game already
    std::optional<int> MAX_COUNT{};  ///< refused: it has this many devices, the most it may have
};
/// Ties the account to a player of the games service.
void sendGamesAccountId(Game& game, Scope& scope, const std::string& playerId,
                        Answer<const AccountLink&> onAnswer);
void sendGamesAccountLogOut(Game& game, Scope& scope, Answer<bool> onAnswer);

}  // namespace ravel
