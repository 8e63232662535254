// Whole files, read and written. Paths are plain texts with slashes; nothing here throws, and any
// thread may call it.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace ravel {

/// Where a game finds and keeps its files.
struct Folders {
    std::string assets;     ///< what the forge made
    std::string data;       ///< hand-written numbers and texts
    std::string documents;  ///< the player's saves; empty: nothing is kept
    std::string caches{};   ///< what can be fetched or made again; empty: there is none
};

/// Ends the name of a file or folder that is still being written. The game never reads those.
inline constexpr std::string_view DRAFT = ".new";

/// Why something has failed; empty if it has worked.
using Failure = std::optional<std::string>;

std::optional<std::string> readFile(const std::string& path);

/// Afterwards the file holds all of `content` or what it held before, whatever happens meanwhile.
/// Answers why it failed, or nothing: then not even a power cut undoes it. That takes a while.
/// Missing folders are made.
[[nodiscard]] Failure writeFile(const std::string& path, std::string_view content);

bool fileExists(const std::string& path);
bool renameFile(const std::string& from, const std::string& to);
/// A file, or a folder with all that is in it. True if it is not there afterwards.
bool deleteFile(const std::string& path);

/// The names, without folder and ending, of the files that end in `ending`, in alphabetical order.
std::vector<std::string> listFiles(const std::string& folder, std::string_view ending);

}  // namespace ravel
