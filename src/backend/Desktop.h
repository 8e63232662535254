// What a desktop says about itself, and where it lets a program keep files.
#pragma once

#include "engine/Device.h"
#include "engine/Files.h"

namespace ravel {

/// The folders "assets" and "data" beside the program, wherever that lies. Throws a sentence for
/// the player unless the game's files are there.
Folders installedFolders();

/// The player's folders for one run. It keeps other copies of the game out of the documents, since
/// each would save over the other's progress.
class UserFolders {
public:
    /// `given` has the game's own folders; without documents, those of the user's account are
    /// taken. Throws a sentence for the player if another copy has them.
    explicit UserFolders(Folders given);
    UserFolders(const UserFolders&) = delete;
    UserFolders& operator=(const UserFolders&) = delete;
    ~UserFolders();

    const Folders& folders() const { return folders_; }
    /// A sentence for the player if nothing can be saved.
    std::optional<std::string> trouble() const;

private:
    Folders folders_;
    int lock_ = -1;
};

/// The id is made up at the first start and kept in `documents`; it tells nothing about the
/// machine.
DeviceFacts desktopFacts(const std::string& documents);

}  // namespace ravel
