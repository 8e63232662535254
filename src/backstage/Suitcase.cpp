/*
 * Owns a temporary folder, packs saves into it and describes a machine that keeps its documents
 * there. A save from tests/saves always arrives as ravelmoor.dat, while packing another suitcase
 * keeps its file names.
 */
#include "backstage/Suitcase.h"

#include "backend/Desktop.h"

namespace ravel {
namespace {

constexpr Seconds TODAY = 1'790'000'000;

}  // namespace

Suitcase::Suitcase() : path(std::filesystem::temp_directory_path() / "ravelmoor-XXXXXX") {
    // `mkdtemp` replaces the six X in `path` itself, so from here on `path` is the folder's real
    // name.
    if (!mkdtemp(path.data())) throw std::runtime_error("There is no room for the saves");
}

const std::vector<std::string>& Suitcase::saves() {
    // The folder is listed at the first call only; later calls return the same list.
    static const std::vector<std::string> names = listFiles(RAVEL_SAVES, ".dat");
    return names;
}

void Suitcase::pack(const std::string& save) const {
    const auto text = readFile(std::string(RAVEL_SAVES) + "/" + save + ".dat");
    if (!text || writeFile(path + "/ravelmoor.dat", *text))
        throw std::runtime_error("The save " + save + " can't be copied");
}

void Suitcase::pack(const Suitcase& other) const {
    using enum std::filesystem::copy_options;
    // Files with the same name are replaced instead of causing an exception.
    std::filesystem::copy(other.path, path, recursive | overwrite_existing);
}

Platform Suitcase::platform(std::uint64_t seed) const {
    Platform platform;
    platform.folders = installedFolders();
    platform.folders.documents = path;
    platform.seed = seed;
    platform.calendar = Calendar(TODAY);
    return platform;
}

}  // namespace ravel
