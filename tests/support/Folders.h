// Where tests find the game's files, and where they may leave their own.
#pragma once

#include "engine/Files.h"

namespace ravel {

/// The real assets and data; no documents, so nothing is saved.
Folders shippedFolders();

/// An empty folder that goes when this does.
class TempFolder {
public:
    TempFolder();
    TempFolder(const TempFolder&) = delete;
    TempFolder& operator=(const TempFolder&) = delete;
    ~TempFolder();

    const std::string path;
};

}  // namespace ravel
