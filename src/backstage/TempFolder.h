// Makes an empty folder, and deletes it when this object is destroyed.
#pragma once

#include <cstdlib>
#include <filesystem>

#include "engine/Files.h"

namespace ravel {

class TempFolder {
public:
    TempFolder() : path(std::filesystem::temp_directory_path() / "ravelmoor-XXXXXX") {
        if (!mkdtemp(path.data())) throw std::runtime_error("There is no room for a folder");
    }
    TempFolder(const TempFolder&) = delete;
    TempFolder& operator=(const TempFolder&) = delete;
    ~TempFolder() { deleteFile(path); }

    std::string path;
};

}  // namespace ravel
