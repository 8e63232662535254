/*
 * Takes both paths from macros that are fixed at compile time.
 */
#include "support/Folders.h"

namespace ravel {

Folders shippedFolders() { return {RAVEL_ASSETS, RAVEL_DATA, {}}; }

}  // namespace ravel
