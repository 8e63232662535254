// Information about a desktop computer, and the folders that a program may use on it.
#pragma once

#include "engine/Device.h"
#include "engine/Files.h"

namespace ravel {

/// Returns the folders "assets" and "data" that lie beside the program. If the game's files are
/// missing there, it throws an error whose text is for the player.
Folders installedFolders();

/// The player's folders while the game runs. The one with the saves is locked for other copies of
/// the game, since each copy would overwrite the other's save.
class UserFolders {
public:
    /// `given` contains the game's own folders. If it names no folder for documents, the one of the
    /// user's account is used. Throws an error with a text for the player if another copy uses this
    /// folder.
    explicit UserFolders(Folders given);
    UserFolders(const UserFolders&) = delete;
    UserFolders& operator=(const UserFolders&) = delete;
    ~UserFolders();

    const Folders& folders() const { return folders_; }
    /// Returns a text for the player if nothing can be saved.
    std::optional<std::string> trouble() const;

private:
    Folders folders_;
    int lock_ = -1;
};

/// The device's id is a random number from the first start, stored in `documents`. It contains
/// nothing about the machine.
DeviceFacts desktopFacts(const std::string& documents);

}  // namespace ravel
