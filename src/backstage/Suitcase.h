// A folder for the saves of one run: empty at first, and gone afterwards.
#pragma once

#include <filesystem>

#include "engine/Files.h"

namespace ravel {

class Suitcase {
public:
    Suitcase() : path(std::filesystem::temp_directory_path() / "ravelmoor-XXXXXX") {
        if (!mkdtemp(path.data())) throw std::runtime_error("There is no room for the saves");
    }
    Suitcase(const Suitcase&) = delete;
    Suitcase& operator=(const Suitcase&) = delete;
    ~Suitcase() { deleteFile(path); }

    std::string path;
};

}  // namespace ravel
