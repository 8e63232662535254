/*
 * Fills a temporary folder with saves and describes a machine that uses it as its documents
 * folder. `copySave` puts one save there under the fixed name ravelmoor.dat, whatever the save was
 * called, while `copyAll` keeps the names it finds.
 */
#include "backstage/SaveFolder.h"

#include "backend/Desktop.h"

namespace ravel {

const std::vector<std::string>& SaveFolder::namesOfAll() {
    static const std::vector<std::string> names = listFiles(RAVEL_SAVES, ".dat");
    return names;
}

void SaveFolder::copySave(const std::string& name) const {
    const auto text = readFile(std::string(RAVEL_SAVES) + "/" + name + ".dat");
    // A true result of `writeFile` counts as a failure here, so a save that can't be read and one
    // that can't be written end in the same error.
    if (!text || writeFile(path + "/ravelmoor.dat", *text))
        throw std::runtime_error("The save " + name + " can't be copied");
}

void SaveFolder::copyAll(const std::string& folder) const {
    namespace fs = std::filesystem;
    const fs::path copy = path;
    fs::create_directories(copy);
    for (const fs::path& entry : fs::directory_iterator(folder)) {
        if (entry.extension() == DRAFT) continue;
        // Without `overwrite_existing`, copying a file that is already here would throw.
        fs::copy(entry, copy / entry.filename(),
                 fs::copy_options::recursive | fs::copy_options::overwrite_existing);
    }
}

Platform SaveFolder::platform(std::uint64_t seed, Seconds today) const {
    Platform platform;
    platform.folders = installedFolders();
    // Must follow the line above, which replaces all folders at once.
    platform.folders.documents = path;
    platform.seed = seed;
    platform.calendar = Calendar(today);
    return platform;
}

}  // namespace ravel
