// Unpacks archives that come from outside. Whatever is wrong with one, nothing of it is written,
// and nothing ever lands outside the folder.
#pragma once

#include <optional>
#include <string>

namespace ravel {

/// Puts the files of an archive in the common zip format into the folder, over those of the same
/// names. Answers why it failed, or nothing.
[[nodiscard]] Failure unzip(const std::string& archive, const std::string& folder);

}  // namespace ravel
