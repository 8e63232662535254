// Where tests find the game's files.
#pragma once

#include "backstage/TempFolder.h"

namespace ravel {

/// The real assets and data. There is no folder for documents, so nothing is saved.
Folders shippedFolders();

}  // namespace ravel
