/*
 * Wraps system calls and the standard library so that problems with files come back as return
 * values. Writing goes through a draft that replaces the target only when it is complete and on
 * the disk.
 */
#include "engine/Files.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <filesystem>
#include <fstream>

namespace ravel {
namespace fs = std::filesystem;
namespace {

// A single write may take only part of the content or be interrupted by a signal, so it is
// repeated with what is left.
bool writeAll(int file, std::string_view content) {
    while (!content.empty()) {
        const ssize_t written = ::write(file, content.data(), content.size());
        if (written < 0 && errno != EINTR) return false;
        if (written > 0) content.remove_prefix(static_cast<std::size_t>(written));
    }
    return ::fsync(file) == 0;
}

/// Makes the renaming of a file in this folder permanent. Otherwise a power cut may undo it.
bool syncFolder(const fs::path& folder) {
    // A path without a folder refers to the current one.
    const int file = ::open(folder.empty() ? "." : folder.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return false;
    const int reason = ::fsync(file) == 0 ? 0 : errno;
    ::close(file);
    // Closing may have changed `errno`, which `writeFile` reads afterwards.
    errno = reason;
    return reason == 0 || reason == EINVAL;  // some file systems can't do this and report EINVAL
}

}  // namespace

std::optional<std::string> readFile(const std::string& path) {
    std::error_code problem;
    const auto size = fs::file_size(path, problem);
    if (problem) return std::nullopt;
    std::string content(size, '\0');
    std::ifstream file(path, std::ios::binary);
    // An empty file gives an empty text, not a failure. One that has shrunk since its size was
    // taken fails.
    if (!file.read(content.data(), static_cast<std::streamsize>(size))) return std::nullopt;
    return content;
}

Failure writeFile(const std::string& path, std::string_view content) {
    std::error_code ignored;  // if the folder can't be created, opening the file fails below
    const fs::path folder = fs::path(path).parent_path();
    fs::create_directories(folder, ignored);

    // The draft lies beside the target, because renaming can't cross file systems.
    const std::string draft = path + std::string(DRAFT);
    const int file = ::open(draft.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
    // The order matters: the content must be on the disk before the new name points to it.
    const bool hasWorked = file >= 0 && writeAll(file, content) &&
                           ::rename(draft.c_str(), path.c_str()) == 0 && syncFolder(folder);
    // Saved before the calls below can overwrite it.
    const int reason = errno;
    if (file >= 0) ::close(file);
    if (hasWorked) return std::nullopt;
    ::unlink(draft.c_str());
    return std::generic_category().message(reason);
}

bool fileExists(const std::string& path) {
    std::error_code problem;
    return fs::exists(path, problem);
}

// Replaces a file that already has the new name.
bool renameFile(const std::string& from, const std::string& to) {
    return ::rename(from.c_str(), to.c_str()) == 0;
}

bool deleteFile(const std::string& path) {
    std::error_code problem;
    // A missing path isn't an error here, so it counts as deleted.
    fs::remove_all(path, problem);
    return !problem;
}

std::vector<std::string> listFiles(const std::string& folder, std::string_view ending) {
    std::vector<std::string> names;
    std::error_code problem;
    // A folder that can't be opened gives an empty list.
    for (fs::directory_iterator entry(folder, problem), end; entry != end;
         entry.increment(problem)) {
        const std::string name = entry->path().filename();
        // With ".json", "a.json" becomes "a", while the draft "a.json.new" is passed over.
        if (name.ends_with(ending)) names.push_back(name.substr(0, name.size() - ending.size()));
    }
    std::sort(names.begin(), names.end());
    return names;
}

}  // namespace ravel
