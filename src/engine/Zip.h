// Zip archives, as downloads come: stored or deflated, without passwords, under 4 GB.
#pragma once

#include <optional>
#include <string>

namespace ravel {

/// Answers why it failed, or nothing. An archive that is damaged, or has a name that would lead out
/// of `folder`, is refused before anything is written.
[[nodiscard]] std::optional<std::string> unzip(const std::string& archive,
                                               const std::string& folder);

}  // namespace ravel
