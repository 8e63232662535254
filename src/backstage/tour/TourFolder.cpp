#include "backstage/tour/TourFolder.h"

#include <filesystem>
#include <fstream>
#include <stdexcept>

#include "engine/Files.h"

namespace ravel {

TourFolder::TourFolder(std::string path) : path(std::move(path)), list_(this->path + "/.tour") {
    std::ifstream list(list_);
    for (std::string name; std::getline(list, name);) {
        // Names outside this folder are ignored. Otherwise the tour could delete any file if
        // somebody had edited the list.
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
    // Adds the name to the list before the file exists. So the next tour can delete the file even
    // if this tour is killed.
    std::ofstream list(list_, std::ios::app);
    list << name << '\n' << std::flush;
    if (!list) throw std::runtime_error("The tour can't write into " + path + ".");
    return added;
}

}  // namespace ravel
