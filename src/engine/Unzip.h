// Unpacks downloaded archives safely. If an archive is invalid in any way, the folder stays as it
// is. No path in an archive can lead out of the folder.
#pragma once

#include <string>

#include "engine/Files.h"

namespace ravel {

/// Extracts a zip archive into the folder. Files with the same names are replaced.
[[nodiscard]] Failure unzip(const std::string& archive, const std::string& folder);

}  // namespace ravel
