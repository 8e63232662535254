#include "backstage/tour/TourFolder.h"

#include <filesystem>
#include <fstream>
#include <stdexcept>

#include "engine/Files.h"

namespace ravel {

TourFolder::TourFolder(std::string path) : path(std::move(path)), list_(this->path + "/.tour") {
    std::ifstream list(list_);
    for (std::string name; std::getline(list, name);) {
        // An edited list must not make the tour delete files outside this folder.
        const bool isInside = name.find('/') == std::string::npos && name != "." && name != "..";
        if (isInside && !name.empty()) deleteFile(this->path + "/" + name);
    }
    deleteFile(list_);
}

std::string TourFolder::add(const std::string& name) const {
    std::string added = path + "/" + name;
    if (fileExists(added)) {
        throw std::runtime_error("The tour would write over " + added +
                                 ", which is not its own. Move it, or name another folder.");
    }
    std::error_code ignored;  // if this fails, opening the list fails, too
    std::filesystem::create_directories(path, ignored);
    // Writes the name before the file exists, so that the next tour can clean up even if this one
    // is killed.
    std::ofstream list(list_, std::ios::app);
    list << name << '\n' << std::flush;
    if (!list) throw std::runtime_error("The tour can't write into " + path + ".");
    return added;
}

}  // namespace ravel
