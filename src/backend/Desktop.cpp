#include "backend/Desktop.h"

#include <SDL.h>
#include <fcntl.h>
#include <pwd.h>
#include <sys/file.h>
#include <sys/utsname.h>
#include <unistd.h>

#include <array>
#include <cerrno>
#include <cstdlib>
#include <filesystem>
#include <random>

namespace ravel {
namespace {

constexpr std::size_t ID_LENGTH = 32;

template <class T>
std::unique_ptr<T, decltype(&SDL_free)> owned(T* fromSdl) {
    return {fromSdl, SDL_free};
}

/// If the variable HOME is missing, the user's account still says where the home is.
std::string usersHome() {
    if (const char* home = std::getenv("HOME"); home && *home == '/') return home;
    passwd account{};
    passwd* found = nullptr;
    std::array<char, 4096> buffer{};
    ::getpwuid_r(::getuid(), &account, buffer.data(), buffer.size(), &found);
    return found ? found->pw_dir : "";
}

/// `variable` may replace the default folder in the user's home. A relative path is ignored, since
/// it would depend on where the game is started.
std::string usersFolder(const char* variable, const std::string& atHome) {
    const char* chosen = std::getenv(variable);
    const bool isAbsolute = chosen && *chosen == '/';
    const std::string parent = isAbsolute ? chosen : usersHome() + atHome;
    return parent + "/ravelmoor";
}

/// Returns the file descriptor that holds the lock. The system releases the lock when the program
/// ends, even after a crash. On systems that can't lock, the game runs without a lock.
int lockFolder(const std::string& path) {
    std::error_code ignored;
    std::filesystem::create_directories(path, ignored);
    // O_CLOEXEC: a browser that the game opens must not inherit the lock.
    const int folder = ::open(path.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    const bool isOpen = folder >= 0;
    const bool isLockedByOther =
        isOpen && ::flock(folder, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
    if (isLockedByOther) {
        ::close(folder);
        throw std::runtime_error("The game is already running with the saves in " + path + ".");
    }
    return folder;
}

std::string installationId(const std::string& documents) {
    const std::string path = documents + "/device-id";
    if (const auto kept = readFile(path); kept && kept->size() == ID_LENGTH) return *kept;
    std::random_device chance;
    std::string id;
    while (id.size() < ID_LENGTH) id += "0123456789abcdef"[chance() % 16];
    const auto failure = writeFile(path, id);
    return failure ? "" : id;
}

}  // namespace

Folders installedFolders() {
    const auto basePath = owned(SDL_GetBasePath());
    const std::string programFolder = basePath ? basePath.get() : "";
    Folders folders{
        .assets = programFolder + "assets", .data = programFolder + "data", .documents = {}};
    if (!fileExists(folders.data + "/units"))
        throw std::runtime_error("The game's data is missing from " + folders.data + ".");
    if (!fileExists(folders.assets + "/sheets")) {
        throw std::runtime_error("The game's pictures and sounds are missing from " +
                                 folders.assets + "; ./play makes them.");
    }
    return folders;
}

UserFolders::UserFolders(Folders given) : folders_(std::move(given)) {
    const bool isFolderGiven = !folders_.documents.empty();
    if (isFolderGiven) {
        // If the user has named a folder, the game writes nothing outside it.
        folders_.caches = folders_.documents + "/caches";
    } else {
        folders_.caches = usersFolder("XDG_CACHE_HOME", "/.cache");
        folders_.documents = usersFolder("XDG_DATA_HOME", "/.local/share");
    }
    lock_ = lockFolder(folders_.documents);
}

UserFolders::~UserFolders() {
    if (lock_ >= 0) ::close(lock_);
}

std::optional<std::string> UserFolders::trouble() const {
    const std::string trial = folders_.documents + "/trial";
    if (const auto reason = writeFile(trial, "."))
        return "The game can't be saved in " + folders_.documents + ": " + *reason + ".";
    deleteFile(trial);
    return std::nullopt;
}

DeviceFacts desktopFacts(const std::string& documents) {
    DeviceFacts facts{.platformName = SDL_GetPlatform(), .id = installationId(documents)};
    if (utsname system{}; ::uname(&system) == 0) facts.platformVersion = system.release;
    const auto locale = owned(SDL_GetPreferredLocales());
    // SDL returns "C" or "POSIX" if no language was chosen.
    if (locale && locale->language && SDL_islower(locale->language[0])) {
        facts.language = locale->language;
        facts.country = locale->country ? locale->country : "";
    }
    return facts;
}

}  // namespace ravel
